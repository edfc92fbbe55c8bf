// How many of today's errands the player has collected.
#pragma once
#include "server/server.h"

int ErrandsDone(Player& player);
