// Puts the game together: its rules, its local server and its window.
//   velmora                       in a window
//   velmora --offscreen SECONDS   without one, for so long: tells what happens, and leaves a picture of every window in
//                                 build/pictures/
//   velmora --size 390x844        how large the window is
//   velmora --data FOLDER         where it keeps what outlives the run; without a display, nowhere
//   velmora --do "open Shop, tap buyButton, drag slots.0 slots.1, write nick Ilse, wait"
//                                 plays by itself, and leaves a picture after each step. `open all`: every window
#include <unistd.h>
#include <QDateTime>
#include <QElapsedTimer>
#include <QFile>
#include <QGuiApplication>
#include <QRegularExpression>
#include <QStandardPaths>
#include <QTimer>

#include "engine/device/device.h"
#include "engine/element/plain_front_end.h"
#include "engine/log.h"
#include "game/app/app.h"
#include "game/windows/window.h"
#include "qt/devices.h"
#include "qt/window.h"

namespace {
struct Options {
  double offscreen = 0;
  QSize size{390, 844};
  QStringList steps;
  std::string data;
};

Options Read(int argc, char** argv) {
  Options options;
  for (int i = 1; i + 1 < argc; i += 2) {
    const QString name = QString::fromLocal8Bit(argv[i]), value = QString::fromLocal8Bit(argv[i + 1]);
    if (name == u"--offscreen") options.offscreen = value.toDouble();
    if (name == u"--size") options.size = {value.section(u'x', 0, 0).toInt(), value.section(u'x', 1).toInt()};
    if (name == u"--data") options.data = value.toStdString();
    if (name == u"--do") options.steps = value.split(QRegularExpression(QStringLiteral(", *")));
  }
  return options;
}

int faults = 0;  // in QML: a run that has any ends as a failure

void HearQt(QtMsgType type, const QMessageLogContext&, const QString& text) {
  if (text.contains(QStringLiteral(".qml:"))) ++faults;
  if (type == QtDebugMsg || text.startsWith(QStringLiteral("QStandardPaths: XDG_RUNTIME_DIR"))) return;
  Log(type == QtInfoMsg ? LogLevel::Info : LogLevel::Warning, text.toStdString());
}

// One step of --do, as a player's finger would do it.
void Do(const QString& step, App& app) {
  auto& tree = app.Project().Get<ElementTree>();
  const auto words = step.split(u' ', Qt::SkipEmptyParts);
  const auto word = [&](int i) { return words.value(i).toStdString(); };
  const auto find = [&](int i) {
    const Element* element = FindInSight(tree, word(i));
    if (!element) LogError("nothing in sight is called " + word(i));
    return element ? element->Id() : 0;
  };
  if (word(0) == "open") OpenWindow(app.Project().Get<SignalBus>(), word(1));
  if (word(0) == "write") tree.Report({.kind = Act::Write, .element = find(1), .text = word(2)});
  if (word(0) != "tap" && word(0) != "drag") return;
  const int from = find(1), to = word(0) == "tap" ? from : find(2);
  tree.Report({.kind = Act::Press, .element = from});
  if (word(0) == "drag") {
    tree.Report({.kind = Act::Drag});
    tree.Report({.kind = Act::Over, .element = to});
  }
  tree.Report({.kind = Act::Release, .element = to});
}

// Seconds since this process began, with all that happened before main().
double SinceStart() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  QFile stat(QStringLiteral("/proc/self/stat"));
  if (!stat.open(QIODevice::ReadOnly)) return 0;
  const QByteArray fields = stat.readAll();
  const double ticks = fields.mid(fields.lastIndexOf(')')).split(' ').value(20).toDouble();
  return now.tv_sec + now.tv_nsec / 1e9 - ticks / sysconf(_SC_CLK_TCK);
}

// What a run without a display tells: each window as it opens, and a line every second.
class Report {
 public:
  Report(App& app, Window& window) : window_(window) {
    for (const WindowBase* open : app.Project().Get<WindowsController>().Windows()) Focus(*open);
    listens_ += app.Project().Get<SignalBus>().On<SignalFocusWindow>([this](auto& signal) { Focus(*signal.Window); });
    since_.start();
    QObject::connect(
        &window, &QQuickWindow::frameSwapped, &window,
        [] { std::printf("first picture %.0f ms after the start\n", SinceStart() * 1000); }, Qt::SingleShotConnection);
  }
  void Frame(double busy) {
    ++frames_;
    ++all_;
    busy_ += busy;
    if (since_.elapsed() < 1000) return;
    QFile memory(QStringLiteral("/proc/self/statm"));
    const double pages = memory.open(QIODevice::ReadOnly) ? memory.readAll().split(' ').value(1).toDouble() : 0;
    std::printf("%s: %d frames, %.1f ms each, %.0f MB, %d errors\n", name_.c_str(), all_, busy_ * 1000 / all_,
                pages * 4096 / 1e6, LoggedErrors());
    std::fflush(stdout);
    all_ = 0;
    busy_ = 0;
    since_.restart();
  }
  void Picture() {
    if (frames_ > 2) window_.Picture(name_);
  }
  void Focus(const WindowBase& window) {
    Picture();  // of the window before, as it stands on the screen until this frame ends
    name_ = window.Type();
    frames_ = 0;
    std::printf("window %s\n", name_.c_str());
  }

 private:
  Window& window_;
  Listenings listens_;
  QElapsedTimer since_;
  std::string name_;
  int frames_ = 0, all_ = 0;
  double busy_ = 0;
};
}  // namespace

int main(int argc, char** argv) {
  Options options = Read(argc, argv);
  qInstallMessageHandler(HearQt);
  if (options.offscreen > 0) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
  }
  QGuiApplication qt(argc, argv);
  QCoreApplication::setApplicationName(QStringLiteral("velmora"));
  if (options.data.empty() && options.offscreen <= 0)
    options.data = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation).toStdString();
  App app([&](Scope& project) {
    if (!options.data.empty()) BindDevices(project, options.data);
  });
  Window window(app.Project().Get<ElementTree>(), options.size);
  std::optional<Report> report;
  if (options.offscreen > 0) report.emplace(app, window);
  window.show();

  QTimer frames;
  frames.setTimerType(Qt::PreciseTimer);
  QElapsedTimer clock;
  clock.start();
  QObject::connect(&frames, &QTimer::timeout, [&] {
    const double passed = clock.nsecsElapsed() / 1e9;
    clock.restart();
    app.Frame(passed, QDateTime::currentMSecsSinceEpoch());
    if (report) report->Frame(clock.nsecsElapsed() / 1e9);
  });
  frames.start(16);

  auto& life = app.Project().Get<Lifecycle>();
  QObject::connect(&qt, &QGuiApplication::applicationStateChanged,
                   [&life](Qt::ApplicationState state) { life.focused.Tell(state == Qt::ApplicationActive); });
  QObject::connect(&window, &QWindow::visibilityChanged, [&life, away = false](QWindow::Visibility how) mutable {
    const bool hidden = how == QWindow::Minimized || how == QWindow::Hidden;
    if (std::exchange(away, hidden) != hidden) life.paused.Tell(hidden);
  });

  QTimer steps;
  int step = 0;
  QObject::connect(&steps, &QTimer::timeout, [&] {
    if (step > 0) window.Picture("step" + std::to_string(step));
    if (step == options.steps.size()) return steps.stop();
    if (options.steps[step] == u"open all" && app.Game()) {
      options.steps.removeAt(step);
      for (const auto& one : app.Game()->Get<WindowsController>().All())
        options.steps << QStringLiteral("open ") + QString::fromUtf8(one->Type());
    }
    if (step < options.steps.size()) Do(options.steps[step++], app);
  });
  if (!options.steps.isEmpty()) steps.start(500);

  if (report) {
    QTimer::singleShot(static_cast<int>(options.offscreen * 1000), &qt, [&report] {
      report->Picture();
      QCoreApplication::quit();
    });
  }
  const int code = qt.exec();
  life.quitting.Tell();
  return faults ? 1 : code;
}
