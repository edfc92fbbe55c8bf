#include "game/app/app.h"
#include "game/app/feature.h"
#include "game/loading/load_screen_view.h"
#include "game/loading/scene_loading.h"
#include "game/windows/signals.h"
#include "game/windows/ui_controller.h"

namespace {
// What a player sees until the game has begun.
class LoadScreenController : public UiController<LoadScreenView> {
 public:
  void OnScopeStart() {
    OpenWindow(signals_, "LoadScreen");
    playing_ =
        tweens_.Play(Sequence().Append(Tween(0.6f, [this](float share) { view_.progressSlider = share; })).Then([this] {
          if (!app_.Game()) app_.OpenGame();
        }));
  }

 private:
  App& app_ = use;
  SignalBus& signals_ = use;
  Tweens& tweens_ = use;
  Playing playing_;
};

const Feature kLoading{"loading", [](Scope& project) {
                         project.Bind<SceneLoadingService>();
                         BindScreen<LoadScreenController>(project);
                       }};
}  // namespace
