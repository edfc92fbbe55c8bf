// The player's rank points, for all that is sold for money.
#pragma once
#include "server/server.h"

// As many as the card has promised for something at this price.
void GiveRankPoints(Player& player, const Decimal& price);
