// The one application object that all tests of this folder share. It draws without a display.
#pragma once
#include <QGuiApplication>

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
