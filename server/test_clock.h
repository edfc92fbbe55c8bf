// Tests begin at a fixed date and time, a Wednesday evening, as some features depend on them. The release date is fixed,
// too, as the server ignores clocks that show an earlier one. Passwords get the cheapest hash, to save time.
#pragma once
#include <chrono>

#include "server/server.h"

inline bool SetTestClock() {
  using namespace std::chrono;
  constexpr sys_time<milliseconds> kBegin = sys_days{2026y / December / 23} + 22h + 50min;
  GameServer::Switches::password_cost = 1;
  GameServer::Switches::machine_ahead_ms = (kBegin - floor<milliseconds>(system_clock::now())).count();
  GameServer::Switches::released_ms = (kBegin - weeks{3}).time_since_epoch().count();
  return true;
}
inline const bool kIsTestClockSet = SetTestClock();
