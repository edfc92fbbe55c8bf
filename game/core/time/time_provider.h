// The server's clock, which timers, cooldowns and saves use. It starts with the server's answer and moves with the
// steady clock, so that it neither stands still while the device sleeps nor follows a date that the player sets.
#pragma once
#include "engine/scope/scope.h"
#include "engine/signal/signal_bus.h"
#include "engine/time/observable.h"
#include "engine/time/timers.h"

// Fired after each answer to GetServerTime.
struct SignalServerTimeSuccess {
  bool IsSuccess = false;
};
struct SignalTimeUpdated {};

class TimeProvider {
 public:
  // Unix time of the server, in milliseconds and in whole seconds. Both count up from 0 until the server has answered.
  Observable<std::int64_t> NetworkTimeMM, NetworkTimeS;
  // Whether the server has ever told the time.
  bool IsKnown() const { return known_; }
  // When to ask the server for the next period, if the present one ends at `end_ms`. The server's clock may be a little
  // behind, so an end that is past is asked about a minute from now, and not in every frame.
  std::int64_t WhenToAsk(std::int64_t end_ms) const {
    const std::int64_t now = NetworkTimeMM.Get();
    return end_ms > now ? end_ms : now + 60'000;
  }

  // Takes the server's answer. A failed one changes nothing.
  void OnServerTime(bool success, std::int64_t unix_ms);
  void OnScopeStart();

 private:
  void Tell();
  const Clock& clock_ = use;
  Timers& timers_ = use;
  SignalBus& signals_ = use;
  std::int64_t base_ms_ = 0;
  double base_steady_ = 0;
  bool known_ = false;
  Listening tick_, answers_;
};
