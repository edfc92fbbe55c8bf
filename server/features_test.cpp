#include "engine/testing.h"
#include "game/cards/requests.h"
#include "game/core/economy/balances.h"
#include "game/core/net/web_sockets.h"
#include "game/core/profile/requests.h"
#include "game/leaderboards/requests.h"
#include "game/lootboxes/requests.h"
#include "game/referrals/requests.h"
#include "game/streak/requests.h"
#include "game/tournament/requests.h"
#include "server/asking.h"
#include "server/testing.h"

namespace {
constexpr std::int64_t kHour = 3'600'000, kDay = 24 * kHour, kTuesday = 21'005 * kDay + kHour;
const std::string kSave = R"({"Level":9})";  // of somebody for whom days in a row count
}

struct Money : Server {
  Money() { Ask(GetUserInfo{}); }
};

TEST_F(Money, WaitsForNoClockThatWasAYearAhead) {
  const SaveUsersProgress save{Me().Id(), kSave};
  const auto play = [&](std::int64_t at) {
    SetClock(at);
    const int streak = Ask(GetStreakInfo{}).As<StreakInfoValue>().streak;
    Ask(save);
    EXPECT_EQ(Ask(GetStreakInfo{}).As<StreakInfoValue>().streak, streak + 1);
    EXPECT_EQ(StatusOf(UseFreeSpeedBoost{}), ErrorCode::Success);
    EXPECT_EQ(StatusOf(OpenLootbox{.lootboxId = 1}), ErrorCode::Success);
  };
  play(kTuesday + 365 * kDay);
  play(kTuesday);
  SetClock(kTuesday + 500 * kDay);
  EXPECT_TRUE(Ask(GetStreakInfo{}).As<StreakInfoValue>().isStreakLost);
  play(kTuesday + kDay);
}

TEST_F(Money, GrowsWithDaysInARow) {
  const SaveUsersProgress save{Me().Id(), kSave};
  const auto come = [&](int day) {
    SetClock(kTuesday + day * kDay);
    Ask(save);  // does not count yet: the player has not seen the day begin
    Ask(GetStreakInfo{});
    for (int i = 0; i < 2; ++i) Ask(save);
    return Ask(GetStreakInfo{}).As<StreakInfoValue>();
  };
  for (int day = 0; day < 7; ++day) EXPECT_EQ(come(day).streak, day + 1);
  ASSERT_EQ(server.told.size(), 7u);  // a reward a day; for the week there is more
  EXPECT_NE(server.told[5].frame.find(R"("rewards":[0],)"), std::string::npos);
  EXPECT_NE(server.told[6].frame.find(R"("rewards":[0,1,2],)"), std::string::npos);
  EXPECT_EQ(come(6).streak, 7);  // twice on one day
  EXPECT_EQ(come(6).freezeDays, 1);
  EXPECT_EQ(come(6).incomeBonus, "1");
  const StreakInfoValue wednesday = come(8);  // Tuesday took the freeze day
  EXPECT_EQ(wednesday.streak, 8);
  EXPECT_EQ(wednesday.currentDay.day, DayOfWeek::Wednesday);
  ASSERT_EQ(wednesday.prevDays.size(), 3u);
  EXPECT_EQ(wednesday.prevDays[2].status, EStreakDayStatus::Frozen);
  EXPECT_EQ(wednesday.nextDays.size(), 3u);
  EXPECT_TRUE(come(10).isStreakLost);
  EXPECT_EQ(StatusOf(SaveStreak{}), ErrorCode::Success);
  EXPECT_EQ(Balance("BHARD"), 75);
  EXPECT_EQ(come(10).streak, 9);
  EXPECT_TRUE(come(20).isStreakLost);
  Ask(RefusalToSaveStreak{});
  EXPECT_EQ(come(20).streak, 1);
}

// Whatever the clock says on one day, and whether one plays on that day or only looks.
TEST_F(Money, ADayUnderAWrongClockBreaksNoRow) {
  const SaveUsersProgress save{Me().Id(), kSave};
  const auto come = [&](std::int64_t at, bool plays = true) {
    SetDevice(at);
    Ask(GetStreakInfo{});
    if (plays) Ask(save);
    return Ask(GetStreakInfo{}).As<StreakInfoValue>();
  };
  std::int64_t day = kTuesday;
  StreakInfoValue before;
  for (int i = 0; i < 15; ++i) before = come(day += kDay);
  ASSERT_EQ(before.freezeDays, 2);
  for (const std::int64_t wrong : {-20'000 * kDay, -100 * kDay, -2 * kDay, 2 * kDay, 31 * kDay, 365 * kDay}) {
    for (const bool plays : {false, true}) {
      if (plays) day += kDay;
      come(day + wrong, plays);
      const StreakInfoValue now = come(day += kDay);
      EXPECT_FALSE(now.isStreakLost) << wrong / kDay << plays;
      EXPECT_GT(now.streak, before.streak) << wrong / kDay << plays;
      EXPECT_GE(now.freezeDays, before.freezeDays) << wrong / kDay << plays;
      before = now;
    }
  }
  EXPECT_TRUE(come(day + 30 * kDay).isStreakLost);
}

TEST(Prizes, AreInThePurseWhenTheyArePaid) {
  WholeGame game;
  game.Load();
  auto& web = game.Get<WebSockets>();
  Player me(game.server, web.UserId());
  const auto won = [&](const char* what, auto request) {
    const Decimal before = me.Balance("BHARD");
    web.Send(request);
    EXPECT_TRUE(game.Until([&] { return me.Balance("BHARD") > before; })) << what;
    game.Frame();
    EXPECT_EQ(game.Zirn(), me.Balance("BHARD")) << what;
  };
  const auto know = [&](const char* key, const std::string& text) { game.server.Data().Set(me.Id(), key, text); };
  me.Set(Player::SpentKey(me.Week() - 1), 100'000);
  me.Set("spent.paid", me.Week() - 1);
  won("a week of spending", GetTournamentLeaderboardStats{});
  know("streak", R"({"length":29,"begins":true})");
  won("a month of days", SaveUsersProgress{me.Id(), kSave, me.Get<std::int64_t>("turn")});
}
