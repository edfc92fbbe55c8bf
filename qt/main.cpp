// Puts the game together: its rules, its local server and its window.
//   velmora                       in a window
//   velmora --offscreen SECONDS   without one, for so long
#include <QGuiApplication>
#include <QTimer>

int main(int argc, char** argv) {
  double seconds = 0;
  for (int i = 1; i + 1 < argc; ++i) {
    if (QByteArrayView(argv[i]) == "--offscreen") seconds = QByteArray(argv[i + 1]).toDouble();
  }
  if (seconds > 0) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
  }
  QGuiApplication app(argc, argv);
  QTimer::singleShot(static_cast<int>(seconds * 1000), &app, &QCoreApplication::quit);
  return app.exec();
}
