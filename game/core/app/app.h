// The game as one machine: what lives for the whole run, the present session, and the frame that moves them.
#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "engine/entity/systems.h"
#include "engine/scope/scope.h"
#include "engine/time/timers.h"
#include "engine/time/tween.h"

class App {
 public:
  // `devices` binds what the machine gives: preferences with a file, sound, the network. A device that it leaves out is
  // replaced by one that does nothing.
  explicit App(const std::function<void(Scope& project)>& devices = {});
  ~App();

  Scope& Project() { return project_; }
  // The session, from the end of loading to the next restart; nullptr between them.
  Scope* Game() { return game_.get(); }
  // A session begins or ends between two frames, so that no caller ends with it inside the call.
  void OpenGame() { next_ = Next::Open; }
  void CloseGame() { next_ = Next::Close; }

  // One frame, `seconds` after the one before.
  void Frame(double seconds, std::optional<std::int64_t> utc_ms = {});
  // For tests: runs as many frames as these seconds have.
  void Run(double seconds, double step = 1.0 / 60);

 private:
  void ChangeSession();
  enum class Next { Stay, Open, Close } next_ = Next::Stay;
  Clock clock_;
  Scope project_{nullptr, "project"};
  std::unique_ptr<Scope> game_;
};
