// Puts the game together: its rules, its local server and its window.
//   velmora                       in a window
//   velmora --offscreen SECONDS   without one, for so long; leaves a picture of every window in build/pictures/
//   velmora --size 390x844        how large the window is
#include <QElapsedTimer>
#include <QGuiApplication>
#include <QTimer>

#include "engine/log.h"
#include "game/loading/load_screen_view.h"
#include "qt/window.h"

namespace {
struct Options {
  double offscreen = 0;
  QSize size{390, 844};
};

Options Read(int argc, char** argv) {
  Options options;
  for (int i = 1; i + 1 < argc; i += 2) {
    const QByteArray name = argv[i], value = argv[i + 1];
    if (name == "--offscreen") options.offscreen = value.toDouble();
    if (name == "--size") {
      const auto sides = value.split('x');
      options.size = {sides.value(0).toInt(), sides.value(1).toInt()};
    }
  }
  return options;
}

int faults = 0;  // in QML: a run that has any ends as a failure

void HearQt(QtMsgType type, const QMessageLogContext&, const QString& text) {
  if (text.contains(QStringLiteral(".qml:"))) ++faults;
  if (type == QtDebugMsg || text.startsWith(QStringLiteral("QStandardPaths: XDG_RUNTIME_DIR"))) return;
  Log(type == QtInfoMsg ? LogLevel::Info : LogLevel::Warning, text.toStdString());
}
}  // namespace

int main(int argc, char** argv) {
  const Options options = Read(argc, argv);
  qInstallMessageHandler(HearQt);
  if (options.offscreen > 0) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
  }
  QGuiApplication app(argc, argv);

  ElementTree tree;
  LoadScreenView load;
  load.MoveTo(&tree.Root());
  Window window(tree, options.size);
  window.show();

  QTimer frames;
  QObject::connect(&frames, &QTimer::timeout, [&tree] {
    tree.TakeInput();
    tree.HandOver();
  });
  frames.start(16);
  if (options.offscreen > 0) {
    QTimer::singleShot(static_cast<int>(options.offscreen * 1000), &app, [&window] {
      window.Picture("LoadScreenWindow");
      QCoreApplication::quit();
    });
  }
  const int code = app.exec();
  return faults ? 1 : code;
}
