#include "game/streak/streak.h"
#include "game/core/parameters/parameters.h"
#include "server/streak.h"
#include "server/testing.h"

namespace {
struct DaysInARow : testing::Test {
  void Know(const char* streak) {
    Player me = game.Me();
    game.server.Data().Set(me.Id(), "streak", streak);
    game.Get<DayStreakService>().Ask();
    game.Wait(0.2);
  }
  void Play() {  // enough for the day to count
    Player me = game.Me();
    CompleteDay(me);
  }
  double Income() { return game.Get<ParameterService>().MultiplierOf(EParameterType::Income).ToDouble(); }
  WholeGame game;
};
}  // namespace

TEST_F(DaysInARow, RaiseTheIncomeEachWeek) {
  game.Load();
  const double income = Income();
  Know(R"({"length":6})");
  Play();
  ASSERT_TRUE(game.Until([&] { return game.Get<DayStreakService>().Info.Get().streak == 7; }));
  EXPECT_EQ(game.Get<CurrencyService>().Amount(ECurrencyType::StreakFreeze), BigInteger(1));
  EXPECT_NEAR(Income(), income + 0.01, 1e-6);
  Play();
  game.Wait(1);
  EXPECT_EQ(game.Get<DayStreakService>().Info.Get().streak, 7);
  game.Load();
  EXPECT_NEAR(Income(), income + 0.01, 1e-6);  // and not twice
}

TEST_F(DaysInARow, ThatBrokeAreBoughtBackOrGivenUp) {
  game.Load();
  Player me = game.Me();
  me.Credit("BHARD", 100);
  game.Load();
  const std::string lost = R"({"length":12,"isLost":true,"days":[{"day":)" + std::to_string(me.Today() - 5) + "}]}";
  Know(lost.c_str());
  ASSERT_TRUE(game.Get<DayStreakService>().Info.Get().isStreakLost);
  const Decimal zirn = game.Zirn();
  game.Open("StreakSaveWindow");
  game.player.Tap("StreakSaveView.buy");
  ASSERT_TRUE(game.Until([&] { return !game.Get<DayStreakService>().Info.Get().isStreakLost; }));
  EXPECT_EQ(game.Get<DayStreakService>().Info.Get().streak, 12);
  EXPECT_LT(game.Zirn(), zirn);
  EXPECT_EQ(game.Zirn(), me.Balance("BHARD"));

  Know(lost.c_str());
  game.Open("StreakSaveWindow");
  game.player.Tap("StreakSaveView.close");  // asks first
  game.player.Tap("StreakSaveView.ok");
  ASSERT_TRUE(game.Until([&] { return game.Get<DayStreakService>().Info.Get().streak == 0; }));
  Play();  // today counts already
  EXPECT_TRUE(game.Until([&] { return game.Get<DayStreakService>().Info.Get().streak == 1; }));
}
