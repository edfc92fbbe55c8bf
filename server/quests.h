#pragma once
#include <map>

#include "server/server.h"

// How many errands the player has collected, by the day: today and on the last days that had errands.
std::map<std::int64_t, int> ErrandsDone(const Player& player);
