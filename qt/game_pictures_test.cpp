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
