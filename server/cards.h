// The player's cards, for all that hand out copies of them.
#pragma once
#include "server/server.h"

// The first copy makes the card the player's own; all of them are lessons towards its next level.
void GiveCard(Player& player, int card, int amount);
