// The player's parcels, for all that hand out some.
#pragma once
#include "game/lootboxes/lootboxes.h"
#include "server/server.h"

void GiveLootbox(Player& player, int kind, int amount);
// The next free one is as far away as if the last had been opened just now.
void DelayFreeLootboxes(Player& player);

// What the server sells and hands out, by which chances. A test may replace it.
LootboxSettingsDatabase& LootboxesOfServer();
