// The player's pennies, for all that hand out some.
#pragma once
#include "server/server.h"

// Also more than the bowl holds.
void GivePennies(Player& player, int amount);
