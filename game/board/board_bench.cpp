#include <benchmark/benchmark.h>

#include "game/board/rules.h"
#include "game/core/app/app.h"
#include "game/core/save/progress.h"
#include "game/core/settings/settings_service.h"
#include "game/runway/runway.h"

namespace {
// A full board and twenty runners, of a player who has come far.
struct FullBoard {
  FullBoard() {
    app.OpenGame();
    app.Run(0.1);
    profile.Replace<PlayerLevel>(20);
    profile.Replace<MaxUnitLevel>(25);
    app.Run(0.1);
    Scope& game = *app.Game();
    while (HangarEntity* slot = game.Get<HangarsService>().FindFreeDefaultHangar()) {
      game.Get<HangarsService>().Occupy(*slot, game.Get<ItemService>().CreateUnitByLevel(20), EItemAdditionType::None);
    }
    for (int i = 0; i < 20; ++i) {
      app.Project().Get<WorkingUnitService>().CreateWorkingUnit(game.Get<ItemService>().CreateUnitByLevel(10 + i % 10),
                                                                0);
    }
    app.Run(1);
  }
  App app;
  PlayerProfileContext& profile = app.Project().Get<PlayerProfileContext>();
};

// Should take less than 0.3 ms.
void FrameOfAFullBoard(benchmark::State& state) {
  FullBoard board;
  for (auto _ : state) board.app.Frame(1.0 / 60);
}
BENCHMARK(FrameOfAFullBoard)->Unit(benchmark::kMicrosecond);

// Should take less than 5 ms.
void SaveAFullBoard(benchmark::State& state) {
  FullBoard board;
  for (auto _ : state) board.app.Game()->Get<ProgressSaveService>().MakeSaves();
}
BENCHMARK(SaveAFullBoard)->Unit(benchmark::kMicrosecond);

// A thousand merges, each with its frame, should take less than a second.
void Merge(benchmark::State& state) {
  App app;
  app.Project().Get<SettingsService>().GetSetting().DropBoxes = false;
  app.OpenGame();
  app.Run(0.1);
  Scope& game = *app.Game();
  auto& hangars = game.Get<HangarsService>();
  const auto put = [&] {
    ItemEntity& unit = game.Get<ItemService>().CreateUnitByLevel(3);
    hangars.Occupy(*hangars.FindFreeDefaultHangar(), unit, EItemAdditionType::None);
    return unit.Get<ItemUid>();
  };
  for (auto _ : state) {
    const Uid one = put(), other = put();
    game.Get<Requests>().Send(MergeUnit{one, other});
    app.Frame(1.0 / 60);
    for (ItemEntity* unit : game.Get<ItemService>().Units())
      game.Get<ItemInteractService>().RemoveUnit(unit->Get<ItemUid>());
    app.Frame(1.0 / 60);
  }
}
BENCHMARK(Merge)->Unit(benchmark::kMicrosecond);
}  // namespace
