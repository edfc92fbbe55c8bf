// What many players cost the server.
#include <benchmark/benchmark.h>

#include "engine/log.h"
#include "game/leaderboards/requests.h"
#include "game/tournament/requests.h"
#include "server/asking.h"

namespace {
std::string Phone(std::int64_t i) { return "phone " + std::to_string(i); }

AskingServer& With(std::int64_t players) {
  static std::map<std::int64_t, std::unique_ptr<AskingServer>> servers;
  auto& server = servers[players];
  if (server) return *server;
  SetLogSink([](LogLevel, std::string_view) {});
  server = std::make_unique<AskingServer>();
  for (std::int64_t i = 0; i < players; ++i) {
    server->Ask(TournamentRegistration{}, Phone(i));
    server->Ask(ShareScore{.score = std::to_string(i * 7919 % 100'003) + "000000"}, Phone(i));
  }
  return *server;
}

// 10,000 players who report each minute are 167 reports in a second: under 600 µs each, that is a tenth of one core.
void ReportingMerges(benchmark::State& state) {
  AskingServer& server = With(state.range(0));
  const int regatta = server.Ask(GetTournamentInfo{})["tournamentId"].As<int>();
  std::int64_t i = 0;
  for (auto _ : state) {
    ++i;
    server.Ask(AddPoints{.tournamentId = regatta,
                         .data = R"({"units":[{"level":5,"count":1},{"level":6,"count":1}]})",
                         .batch = std::to_string(i)},
               Phone(i % state.range(0)));
  }
}
void LookingAtThePool(benchmark::State& state) {
  AskingServer& server = With(state.range(0));
  std::int64_t i = 0;
  for (auto _ : state) server.Ask(GetMyPull{}, Phone(++i % state.range(0)));
}
// Should take as long with 10,000 players as with 100.
void AskingWhoHasEarnedMost(benchmark::State& state) {
  AskingServer& server = With(state.range(0));
  std::int64_t i = 0;
  for (auto _ : state) server.Ask(GetSoftLeaderboardStats{}, Phone(++i % state.range(0)));
}
void ReportingWhatOneHasEarned(benchmark::State& state) {
  AskingServer& server = With(state.range(0));
  std::int64_t i = 0;
  for (auto _ : state) {
    const std::int64_t one = ++i % state.range(0);
    server.Ask(ShareScore{.score = std::to_string(one * 7919 % 100'003 + i / state.range(0)) + "000000"}, Phone(one));
  }
}
BENCHMARK(ReportingMerges)->Arg(100)->Arg(10'000)->Unit(benchmark::kMicrosecond);
BENCHMARK(LookingAtThePool)->Arg(100)->Arg(10'000)->Unit(benchmark::kMicrosecond);
BENCHMARK(AskingWhoHasEarnedMost)->Arg(100)->Arg(10'000)->Unit(benchmark::kMicrosecond);
BENCHMARK(ReportingWhatOneHasEarned)->Arg(100)->Arg(10'000)->Unit(benchmark::kMicrosecond);
}  // namespace
