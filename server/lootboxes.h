// The player's parcels, for all that hand out some.
#pragma once
#include "server/server.h"

void GiveLootbox(Player& player, int kind, int amount);
