// The player's postcards, for the features that hand some out.
#pragma once
#include "game/lootboxes/lootboxes.h"
#include "game/lootboxes/requests.h"
#include "server/server.h"

void GiveBingoItem(Player& player, int id, int amount);
// Draws the postcards of one parcel. Between two seasons parcels have none.
std::vector<BingoItemReward> DrawBingoItems(Player& player, const BingoItemRewardSettingsVo& parcel);
