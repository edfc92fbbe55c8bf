#include "game/core/app/feature.h"
#include "game/core/counters/counters.h"
#include "game/core/windows/ui_mapper.h"
#include "game/core/windows/window.h"

namespace {
void InstallProject(Scope& project) { BindWindows(project, LoadWindows()); }
void InstallGame(Scope& game) {
  BindWindows(game, GameWindows());
  game.Bind<CustomUiMapperManager>();
  game.Bind<UiFilterService>();
}

// The same for all windows of the game, but not for those of the start.
template <class Signal>
std::string KeyOf(const Signal& window, std::string_view what) {
  return window.Layer == EWindowLayer::Local ? "Window." + std::string(window.Window->Name()) + std::string(what) : "";
}
const Counted<SignalActiveWindow> kOpened{[](const SignalActiveWindow& window) { return KeyOf(window, ".Open"); },
                                          EventLifeType::Session};
const Counted<SignalCloseWindow> kClosed{[](const SignalCloseWindow& window) { return KeyOf(window, ".Close"); },
                                         EventLifeType::Session};

const Feature kWindows{"windows", InstallProject, InstallGame, -100};  // others place their views in its scope
}  // namespace
