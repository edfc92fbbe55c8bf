// The player's rank points, which come with everything that is sold for money.
#pragma once
#include "server/server.h"

// Gives as many points as the game has promised for this price.
void GiveRankPoints(Player& player, const Decimal& price);
