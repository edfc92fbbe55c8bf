#include "game/leaderboards/leaderboards.h"

#include "game/core/memberships/memberships.h"
#include "game/core/windows/pages.h"
#include "game/tournament/tournament.h"
#include "server/asking.h"
#include "server/testing.h"

namespace {
struct Leaderboards : testing::Test {
  void Play(double seconds) {
    for (double passed = 0; passed < seconds; passed += 0.5) game.Pass(0.5);
  }
  WholeGame game;
};
}  // namespace

// A week of spending ends while the game runs: the first three get their part of it, and days of gold.
TEST_F(Leaderboards, PayTheWeekWithZirnAndDaysOfGold) {
  game.Load();
  game.Me().Set(Player::SpentKey(game.Me().Week()), Decimal(100'000));
  const std::int64_t end = game.Me().EndOfWeek();
  game.Pass(static_cast<double>(end - game.server.NowMs()) / 1000 - 20);
  Play(10);
  const Decimal before = game.Zirn();
  EXPECT_NE(game.Get<MembershipService>().CurrentStatus().Type, StatusType::Gold);
  Play(30);
  EXPECT_GT(game.Zirn(), before + 25'000);
  EXPECT_EQ(game.Get<MembershipService>().CurrentStatus().Type, StatusType::Gold);
  EXPECT_NEAR(game.Get<MembershipService>().EndMs(), game.server.NowMs() + 3 * kDayMs, 60'000);
}

TEST_F(Leaderboards, ShowThePlayerAmongThoseWhoEarned) {
  game.Load();
  game.app.Project().Get<PlayerProfileContext>().Replace<TotalEarningSoftCurrency>(BigInteger::Parse("50000000000000"));
  Play(301);
  game.Open("Tournament");
  game.Get<SignalBus>().Fire(SignalOpenPage<ETournamentTab>{ETournamentTab::SoftLeaderboard});
  game.Frame();
  const int place = std::stoi(game.player.Find("SoftLeaderboardTabView.cupPlace").Seen().text);
  EXPECT_GT(place, 1);
  EXPECT_LT(place, 31);
}

// However the players are told apart, ranked and moved, it is as if all were sorted anew.
TEST(Ranking, IsAlwaysInOrder) {
  AskingServer server;
  Random chance(3);
  const Ranking<Decimal>* ranking = nullptr;
  std::vector<Player> players;
  for (int i = 0; i < 60; ++i) players.push_back(server.Me("phone " + std::to_string(i)));
  for (int round = 0; round < 2000; ++round) {
    Player& one = players[chance.Below(60)];
    one.Set("points", Decimal(chance.Below(40)));
    ranking = &one.Ranked<Decimal>("points");
    const auto& entries = ranking->Entries();
    ASSERT_TRUE(std::ranges::is_sorted(entries, std::less())) << round;
    const int place = ranking->PlaceOf(one.Id(), one.Get<Decimal>("points"));
    ASSERT_GT(place, 0);
    ASSERT_EQ(entries[place - 1].id, one.Id());
  }
  Decimal sum;
  for (const Player& one : players) sum += one.Get<Decimal>("points");
  EXPECT_EQ(ranking->Sum(), sum);
}
