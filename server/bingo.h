// The player's postcards, for all that hand out some.
#pragma once
#include "game/lootboxes/lootboxes.h"
#include "game/lootboxes/requests.h"
#include "server/server.h"

void GiveBingoItem(Player& player, int id, int amount);
// Draws the postcards of one parcel: none between two seasons.
std::vector<BingoItemReward> DrawBingoItems(Player& player, const BingoItemRewardSettingsVo& parcel);
