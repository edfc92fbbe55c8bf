// Days in a row. Whoever plays every day earns more; a missed day costs a freeze day, or else the streak, which can be
// bought back.
#include <algorithm>
#include <limits>
#include <ranges>

#include "engine/record/describe.h"
#include "game/streak/requests.h"
#include "server/economy.h"
#include "server/streak.h"

namespace {
struct StreakDay {
  std::int64_t day = 0;  // since 1970
  EStreakDayStatus status = EStreakDayStatus::Completed;
};
struct Streak {
  int length = 0, freezeDays = 0;
  bool isLost = false;
  std::vector<StreakDay> days;  // the last seven, up to the last one that counted
  bool begins = false;          // the player knows of a day that doesn't count yet
  bool timeless = false;        // played since then on a device without a clock: nobody knows for how many days
};
}  // namespace
RECORD(StreakDay, day, status)
RECORD(Streak, length, freezeDays, isLost, days, begins, timeless)

namespace {
constexpr int kWeek = 7, kMonth = 30, kHighestBonus = 10;
const Decimal kMonthlyReward = 20, kSavePrice = 25;

DayOfWeek WeekdayOf(std::int64_t day) { return static_cast<DayOfWeek>((day + 4) % kWeek); }

// The clock may have been wrong, now or on any of the last days. Whichever of them is right: what counts is the one by which
// fewest were missed since.
std::int64_t Missed(const Streak& streak, std::int64_t today) {
  if (streak.timeless) return 0;
  std::int64_t missed = streak.days.empty() ? 0 : std::numeric_limits<std::int64_t>::max(), played = 0;
  for (const StreakDay& one : std::views::reverse(streak.days)) missed = std::min(missed, today - one.day - ++played);
  return std::max<std::int64_t>(missed, 0);
}

// Fills the days until yesterday, as long as there are freeze days for them. Only what the player does next is kept with it:
// until then it may be the clock that is wrong.
Streak StreakOf(const Player& player) {
  auto streak = player.Get<Streak>("streak");
  const std::int64_t today = player.Today();
  if (!streak.days.empty() && streak.days.back().day > today) {  // the days in between may never have been missed
    streak.freezeDays += static_cast<int>(
        std::erase_if(streak.days, [](const StreakDay& one) { return one.status == EStreakDayStatus::Frozen; }));
  }
  for (std::int64_t missed = Missed(streak, today); missed > 0 && !streak.isLost; --missed) {
    if (streak.freezeDays-- > 0) {
      streak.days.push_back({today - missed, EStreakDayStatus::Frozen});
    } else {
      streak.freezeDays = 0;
      streak.isLost = true;
    }
  }
  return streak;
}

bool IsComplete(const Streak& streak, std::int64_t today) {
  return !streak.days.empty() && streak.days.back().day == today;
}

int BonusOf(const Streak& streak) { return std::min(streak.length / kWeek, kHighestBonus); }

const Answer<GetStreakInfo> kInfo = [](Player& player, const GetStreakInfo&) {
  player.NeedAccount();
  const std::int64_t today = player.Today();
  const Streak streak = StreakOf(player);
  if (auto kept = player.Get<Streak>("streak"); !kept.begins && !IsComplete(streak, today)) {
    kept.begins = true;
    player.Set("streak", kept);
  }

  const int weeks = BonusOf(streak);
  StreakInfoValue value{.updateDate = player.Midnight(),
                        .statusLeftDays = kMonth - streak.length % kMonth,
                        .incomeLeftDays = kWeek - streak.length % kWeek,
                        .streak = streak.length,
                        .isStreakLost = streak.isLost,
                        .incomeBonus = std::to_string(weeks),
                        .incomeReward = std::to_string(std::min(weeks + 1, kHighestBonus)) + "%",
                        .hardReward = kMonthlyReward,
                        .freezeDays = streak.freezeDays,
                        .saveStreakPrice = kSavePrice};
  const std::int64_t sunday = today - static_cast<int>(WeekdayOf(today));
  for (std::int64_t day = sunday; day < sunday + kWeek; ++day) {
    const auto known =
        std::find_if(streak.days.begin(), streak.days.end(), [day](const StreakDay& one) { return one.day == day; });
    const StreakDayInfoValue info{WeekdayOf(day),
                                  known == streak.days.end() ? EStreakDayStatus::NotCompleted : known->status};
    if (day == today) {
      value.currentDay = info;
    } else {
      (day < today ? value.prevDays : value.nextDays).push_back(info);
    }
  }
  return value;
};

const Answer<SaveStreak> kSave = [](Player& player, const SaveStreak&) -> Nothing {
  Streak streak = StreakOf(player);
  if (!streak.isLost) throw Refusal{ErrorCode::NotAllowed};
  player.Charge(kSavePrice);
  streak.isLost = false;
  streak.days = {{player.Today() - 1, EStreakDayStatus::Frozen}};
  player.Set("streak", streak);
  return {};
};

const Answer<RefusalToSaveStreak> kLetGo = [](Player& player, const RefusalToSaveStreak&) -> Nothing {
  if (StreakOf(player).isLost) player.Set("streak", Streak{.begins = true});
  return {};
};
}  // namespace

void CompleteDay(Player& player) {
  const std::int64_t today = player.Today();
  if (!player.KnowsTime()) {
    auto kept = player.Get<Streak>("streak");
    kept.timeless = true;
    player.Set("streak", kept);
  }
  Streak streak = StreakOf(player);
  if (!streak.begins || streak.isLost || IsComplete(streak, today)) return;
  streak.begins = false;
  streak.timeless = !player.KnowsTime();
  streak.days.push_back({today, EStreakDayStatus::Completed});
  if (streak.days.size() > kWeek) streak.days.erase(streak.days.begin(), streak.days.end() - kWeek);
  const int bonus = BonusOf(streak);
  ++streak.length;
  std::vector<EStreakRewardType> rewards{EStreakRewardType::Soft};
  if (streak.length % kWeek == 0) {
    ++streak.freezeDays;
    rewards.push_back(EStreakRewardType::FreezeDay);
  }
  if (BonusOf(streak) > bonus) rewards.push_back(EStreakRewardType::Income);
  if (streak.length % kMonth == 0) {
    Award(player, kMonthlyReward);
    rewards.push_back(EStreakRewardType::Hard);
  }
  player.Set("streak", streak);
  player.Tell<StreakReward>({rewards, BonusOf(streak) == kHighestBonus});
}

void GiveFreezeDays(Player& player, int amount) {
  auto streak = player.Get<Streak>("streak");  // as it was kept: a day that seems to be missed may be the clock's fault
  streak.freezeDays += amount;
  player.Set("streak", streak);
}
