// Runs the steps that lead into the game, and runs them again after Restart.
#pragma once
#include <memory>
#include <string>

#include "engine/scope/scope.h"

class Clock;
class IProcess;
class LoadingProcessor;

class SceneLoadingService {
 public:
  SceneLoadingService();
  ~SceneLoadingService();

  // Ends the present session and loads everything again: for the first time, for a new account, for another language,
  // after a lost connection. The restart begins in the next frame, not inside this call.
  void Restart() { restart_ = true; }
  // The same, but first the player reads the message and has to agree.
  void RestartAfter(std::string message) {
    why_ = std::move(message);
    Restart();
  }
  // The present loading, or the last one; nullptr before the first.
  const LoadingProcessor* CurrentProcessor() const { return processor_.get(); }
  // True from the first step to the last, also while a failed loading waits for the player.
  bool IsLoading() const;
  // The text that the player reads while the game loads: a key of assets/texts.
  std::string_view LoadingTextKey() const;

  void OnScopeStart();
  void OnTick();

 private:
  const Clock& clock_ = use;
  std::vector<IProcess*> processes_ = use;
  std::unique_ptr<LoadingProcessor> processor_;
  bool restart_ = false;
  friend class TellWhyProcess;
  std::string why_;
};
