// Stores when the game was last paused, by the server's clock. Offers can depend on it, and so do the offline
// earnings of a save that an earlier version has written.
#pragma once
#include "engine/device/preferences.h"
#include "game/core/time/time_provider.h"

class TimeService {
 public:
  // Unix milliseconds of the last pause; -1 when there was none.
  std::int64_t LoadTime() const;
  void SaveTime();
  void OnScopeStart();

 private:
  const TimeProvider& time_ = use;
  Preferences& preferences_ = use;
  SignalBus& signals_ = use;
  Listening pauses_;
};
