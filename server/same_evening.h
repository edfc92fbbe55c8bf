// Every test begins on the evening of the same Wednesday, whatever the machine's clock says: a regatta lasts two days, parcels
// come back at midnight, and neither may decide whether a test passes. No test waits for passwords that are hard to guess.
#pragma once
#include <chrono>

#include "server/server.h"

inline const bool kSameEvening = [] {
  using namespace std::chrono;
  constexpr sys_time<milliseconds> kBegin = sys_days{2026y / December / 23} + 22h + 50min;
  GameServer::Switches::password_cost = 1;
  GameServer::Switches::machine_ahead_ms = (kBegin - floor<milliseconds>(system_clock::now())).count();
  return true;
}();
