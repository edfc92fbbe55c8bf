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

// Every window is opened once: an element that its .qml misspells, or anything else that QML complains of, is named.
TEST(GamePictures, NoScreenComplains) {
  QGuiApplication& application = TestApplication();
  WholeGame game;
  game.Load();
  static QStringList complaints;
  const QtMessageHandler before = qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& text) {
    if (text.contains(QStringLiteral(".qml:"))) complaints << text;
  });
  {
    Window window(game.app.Project().Get<ElementTree>(), {390, 844});
    for (const auto& one : game.Get<WindowsController>().All()) {
      OpenWindow(game.Get<SignalBus>(), std::string(one->Type()));
      for (int frame = 0; frame < 3; ++frame) {
        game.Frame();
        application.processEvents();
      }
    }
  }
  qInstallMessageHandler(before);
  game.app.Project().Get<ElementTree>().SetFrontEnd(&game.player);
  EXPECT_EQ(complaints.join(u'\n').toStdString(), "");
}
