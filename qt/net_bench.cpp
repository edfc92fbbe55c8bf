#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QWebSocket>

#include "game/core/app/app.h"
#include "game/core/loading/requests.h"
#include "game/core/net/web_sockets.h"
#include "game/core/time/requests.h"
#include "qt/local_server.h"
#include "qt/net.h"

namespace {
QCoreApplication& Application() {
  static int argc = 1;
  static char name[] = "bench", *argv[] = {name, nullptr};
  static QCoreApplication qt(argc, argv);
  return qt;
}

// Requests and answers through real sockets, with 64 under way: 10,000 in a second.
void AskTheServer(benchmark::State& state) {
  QCoreApplication& qt = Application();
  LocalServer server;
  App app([](Scope& project) { BindNetwork(project); });
  app.Project().Get<Table<ConnectionSettingsVo>>().Replace(server.Settings());
  WebSockets& web = app.Project().Get<WebSockets>();
  QElapsedTimer clock;
  clock.start();
  const auto frame = [&] {
    qt.processEvents();
    app.Frame(static_cast<double>(clock.nsecsElapsed()) / 1e9);  // requests time out in real seconds
    clock.restart();
  };
  web.Connect();
  while (!web.CheckConnection()) frame();

  int under_way = 0;
  const auto heard = app.Project().Get<SignalBus>().On<SignalServerTime>([&](const SignalServerTime& reply) {
    if (!reply.IsSuccess()) state.SkipWithError("a request failed");
    --under_way;
  });
  std::int64_t asked = 0;
  for (auto _ : state) {
    for (; under_way < 64; ++under_way, ++asked) web.Send(GetServerTime{});
    frame();
  }
  while (under_way > 0) frame();
  state.SetItemsProcessed(asked);
}
BENCHMARK(AskTheServer)->UseRealTime();

// A hundred players for a minute, each asking again as soon as there is an answer: none is lost.
void AHundredPlayers(benchmark::State& state) {
  Application();
  std::int64_t asked = 0, answered = 0;
  for (auto _ : state) {
    LocalServer server;
    bool open = true;
    std::vector<std::unique_ptr<QWebSocket>> all;
    for (int i = 0; i < 100; ++i) {
      QWebSocket* socket = all.emplace_back(std::make_unique<QWebSocket>()).get();
      const auto ask = [&, socket, i] {
        ++asked;
        socket->sendTextMessage(
            QStringLiteral(
                R"({"agent":"torvanes","method":"lobby_getServerTime","params":{},"auth":{"deviceId":"phone %1"}})")
                .arg(i));
      };
      QObject::connect(socket, &QWebSocket::connected, ask);
      QObject::connect(socket, &QWebSocket::textMessageReceived, [&, ask] {
        ++answered;
        if (open) ask();
      });
      socket->open(QUrl(QStringLiteral("ws://127.0.0.1:%1/").arg(server.Port())));
    }
    QElapsedTimer clock;
    clock.start();
    while ((open = clock.elapsed() < 60'000) || (answered < asked && clock.elapsed() < 70'000)) {
      QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 100);
    }
  }
  if (answered != asked || asked < 100) state.SkipWithError("an answer was lost");
  state.SetItemsProcessed(answered);
}
BENCHMARK(AHundredPlayers)->UseRealTime()->Iterations(1)->Unit(benchmark::kSecond);
}  // namespace
