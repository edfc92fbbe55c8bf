#include "game/core/common/game_state.h"

#include "engine/signal/signal_bus.h"
#include "game/core/app/feature.h"
#include "game/core/common/contexts.h"

namespace {
class GameStateSystems {
 public:
  GameStateSystems() {
    systems_.Start("GameStateInitializeSystem", [this] { game_.Replace<GameState>(EGameState::Game); });
    systems_.Changed<GameState>(game_, "GameStateAddedSystem", [this] {
      for (auto* listener : listeners_) listener->OnGameState(game_.Get<GameState>());
    });
    systems_.Batch<SaveGame>("SaveGameSystem", [this] { signals_.Fire<SignalUseSkill>(); });
  }

 private:
  Systems& systems_ = use;
  SignalBus& signals_ = use;
  GameContext& game_ = use;
  std::vector<IGameStateListener*> listeners_ = use;
};

const Feature kGameState{"game state", nullptr,
                         [](Scope& game) {
                           BindContext<GameContext>(game);
                           game.Bind<GameStateSystems>();
                         },
                         -90};
}  // namespace
