#include "game/boss/boss.h"
#include "game/core/windows/window.h"
#include "qt/testing.h"
#include "server/testing.h"

TEST(GamePictures, ShowWhateverStateATestHasMade) {
  WholeGame game;
  game.Load();
  const QImage home = Paint(game, "test_home");
  EXPECT_EQ(home.size(), QSize(390, 844));
  OpenWindow(game.Get<SignalBus>(), "UnitShop");
  game.Frame();
  EXPECT_NE(Paint(game, "test_shop"), home);
  game.player.Tap("UnitShopView.close");  // the test's own finger goes on as before
}

TEST(GamePictures, ShowAFightAndHowItEnds) {
  WholeGame game;
  game.Load();
  const auto run = [&](double seconds) { game.Until([] { return false; }, seconds); };
  game.Get<BossFightService>().Enter();
  run(1.5);
  const QImage boss = Paint(game, "test_boss");
  run(6);
  const QImage fight = Paint(game, "test_fight");
  EXPECT_NE(fight, boss);
  game.Get<BossFightContext>().Replace<boss::FightTimeSeconds>(0);
  run(0.1);
  EXPECT_NE(Paint(game, "test_defeat"), fight);
  game.player.Tap("repeatButton");
  run(6);
  game.Get<BossFightContext>().Replace<boss::BossCurrentHealth>(0);
  run(3);
  EXPECT_NE(Paint(game, "test_victory"), fight);
}
