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

// Paints the window for some milliseconds, with a call of `run_frame` before each picture, and returns the last picture.
// They count from the first picture on, as only then lists get their rows and windows open. On a busy machine it takes
// longer, so that the game gets its frames.
template <class F>
QImage PaintFor(Window& window, int ms, F run_frame) {
  QImage picture;
  QElapsedTimer shown;
  for (int frame = 0; !frame || shown.elapsed() < ms || frame < ms / 20; ++frame, QCoreApplication::processEvents()) {
    if (!frame) shown.start();
    run_frame();
    picture = window.grabWindow();
  }
  return picture;
}

// Paints what the player of a WholeGame sees now, also into build/pictures/<name>.png. No time passes for the game.
template <class Game>
QImage Paint(Game& game, const std::string& name, QSize size = {390, 844}) {
  TestApplication();
  ElementTree& tree = game.app.Project().template Get<ElementTree>();
  QImage picture;
  {
    Window window(tree, size);
    window.show();
    picture = PaintFor(window, 600, [&] {
      tree.HandleInput();
      tree.FlushChanges();
    });
    window.SavePicture(name);
  }
  tree.SetFrontEnd(&game.player);
  return picture;
}
