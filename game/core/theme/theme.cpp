#include "game/core/theme/theme.h"

#include "game/core/app/feature.h"
#include "game/core/counters/counters.h"

void ThemeService::SwitchTheme(bool dark) {
  current_ = dark ? EThemeType::Dark : EThemeType::Gray;
  tree_.SetStyle(dark ? "dark" : "");
}

namespace {
const Counted<SignalChangeTheme> kSwitches{"game.opentheme", kSaveAtOnce};

const Feature kTheme{"theme", [](Scope& project) { project.Bind<ThemeService>(); }, nullptr, -90};
}  // namespace
