// What tests of this folder share.
#pragma once
#include <QElapsedTimer>
#include <QGuiApplication>

#include "qt/window.h"

// The one application object that all tests of this folder share. It draws without a display.
inline QGuiApplication& TestApplication() {
  static int argc = 1;
  static char name[] = "test", *argv[] = {name, nullptr};
  static QGuiApplication* app = [] {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    return new QGuiApplication(argc, argv);
  }();
  return *app;
}

// Paints what the player of a WholeGame sees now, also into build/pictures/<name>.png. No time passes for the game.
template <class Game>
QImage Paint(Game& game, const std::string& name, QSize size = {390, 844}) {
  QGuiApplication& application = TestApplication();
  ElementTree& tree = game.app.Project().template Get<ElementTree>();
  QImage picture;
  {
    Window window(tree, size);
    window.show();
    for (QElapsedTimer shown; !shown.isValid() || shown.elapsed() < 600; application.processEvents()) {
      if (!shown.isValid()) shown.start();  // from the first picture on, lists get their rows and windows open
      tree.HandleInput();
      tree.FlushChanges();
      picture = window.grabWindow();
    }
    window.SavePicture(name);
  }
  tree.SetFrontEnd(&game.player);
  return picture;
}
