// Leads into the game, and begins anew when there is no other way to go on.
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

  // The present session ends, and everything is loaded again: for the first time, for a new account, for another language,
  // after a lost connection. Nothing of it happens inside this call.
  void Restart() { restart_ = true; }
  // The same, but first the player reads why, and has to agree.
  void RestartAfter(std::string message) {
    why_ = std::move(message);
    Restart();
  }
  // The present loading, or the last one; nullptr before the first.
  const LoadingProcessor* CurrentProcessor() const { return processor_.get(); }
  // From the first step to the last, also while it waits for the player to begin anew.
  bool IsLoading() const;
  // What the player reads meanwhile: a key of assets/texts.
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
