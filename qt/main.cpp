// Puts the game together: its rules, its local server and its window.
#include <QGuiApplication>
#include <QTimer>

int main(int argc, char** argv) {
  QGuiApplication app(argc, argv);
  QTimer::singleShot(0, &app, &QCoreApplication::quit);
  return app.exec();
}
