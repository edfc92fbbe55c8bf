#include <benchmark/benchmark.h>

#include <QCoreApplication>

#include "game/app/app.h"
#include "game/loading/requests.h"
#include "game/net/web_sockets.h"
#include "qt/net.h"

namespace {
// Questions and answers through real sockets, with 64 under way: 10,000 in a second.
void AskTheServer(benchmark::State& state) {
  static int argc = 1;
  static char name[] = "bench", *argv[] = {name, nullptr};
  static QCoreApplication qt(argc, argv);
  LocalServer server;
  App app([](Scope& project) { BindNetwork(project); });
  app.Project().Get<Table<ConnectionSettingsVo>>().Replace(server.Settings());
  WebSockets& web = app.Project().Get<WebSockets>();
  const auto frame = [&] {
    qt.processEvents();
    app.Frame(0.001);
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
}  // namespace
