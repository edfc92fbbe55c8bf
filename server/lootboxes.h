// The player's parcels, for the features that hand some out.
#pragma once
#include "game/lootboxes/lootboxes.h"
#include "server/server.h"

void GiveLootbox(Player& player, int kind, int amount);
// Begins the wait for the next free parcel anew.
void DelayFreeLootboxes(Player& player);

// The parcels with their prices, contents and chances. A test may replace them.
LootboxSettingsDatabase& LootboxesOfServer();
