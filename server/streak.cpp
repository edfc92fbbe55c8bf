// Days in a row. Whoever plays every day earns more; a missed day costs a freeze day, or else the streak, which can be
// bought back.
#include <algorithm>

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
  std::vector<StreakDay> days;  // of the last week, up to the last one that counted
  std::int64_t seen = 0;        // the day for which the player knows it
};
}  // namespace
RECORD(StreakDay, day, status)
RECORD(Streak, length, freezeDays, isLost, days, seen)

namespace {
constexpr int kWeek = 7, kMonth = 30, kHighestBonus = 10;
const Decimal kMonthlyReward = 20, kSavePrice = 25;

DayOfWeek WeekdayOf(std::int64_t day) { return static_cast<DayOfWeek>((day + 4) % kWeek); }

// Days that lie ahead were counted by a wrong clock: the last of them was yesterday.
Streak StreakOf(const Player& player) {
  auto streak = player.Get<Streak>("streak");
  if (const auto ahead = streak.days.empty() ? 0 : streak.days.back().day - player.Today(); ahead > 0) {
    for (StreakDay& one : streak.days) one.day -= ahead + 1;
  }
  return streak;
}

// Fills the days until yesterday, as long as there are freeze days for them. Only what the player does next is kept with it:
// until then it may be the clock that is wrong.
Streak CaughtUp(Streak streak, std::int64_t today) {
  while (!streak.days.empty() && streak.days.back().day < today - 1 && !streak.isLost) {
    if (streak.freezeDays-- > 0) {
      streak.days.push_back({streak.days.back().day + 1, EStreakDayStatus::Frozen});
    } else {
      streak.freezeDays = 0;
      streak.isLost = true;
    }
  }
  return streak;
}

int BonusOf(const Streak& streak) { return std::min(streak.length / kWeek, kHighestBonus); }

const Answer<GetStreakInfo> kInfo = [](Player& player, const GetStreakInfo&) {
  player.NeedAccount();
  const std::int64_t today = player.Today();
  Streak streak = StreakOf(player);
  streak.seen = today;
  player.Set("streak", streak);
  streak = CaughtUp(std::move(streak), today);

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
  Streak streak = CaughtUp(StreakOf(player), player.Today());
  if (!streak.isLost) throw Refusal{ErrorCode::NotAllowed};
  player.Charge(kSavePrice);
  streak.isLost = false;
  streak.days = {{player.Today() - 1, EStreakDayStatus::Frozen}};
  player.Set("streak", streak);
  return {};
};

const Answer<RefusalToSaveStreak> kLetGo = [](Player& player, const RefusalToSaveStreak&) -> Nothing {
  if (CaughtUp(StreakOf(player), player.Today()).isLost) player.Set("streak", Streak{});
  return {};
};
}  // namespace

void CompleteDay(Player& player) {
  const std::int64_t today = player.Today();
  Streak streak = CaughtUp(StreakOf(player), today);
  if (streak.seen != today || streak.isLost || (!streak.days.empty() && streak.days.back().day >= today)) return;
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
