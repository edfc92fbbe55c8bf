#include "game/core/app/feature.h"
#include "game/core/windows/ui_mapper.h"
#include "game/core/windows/window.h"

namespace {
void InstallProject(Scope& project) { BindWindows(project, LoadWindows()); }
void InstallGame(Scope& game) {
  BindWindows(game, GameWindows());
  game.Bind<CustomUiMapperManager>();
  game.Bind<UiFilterService>();
}

const Feature kWindows{"windows", InstallProject, InstallGame, -100};  // others place their views in its scope
}  // namespace
