// Zirn that the server pays by itself.
#pragma once
#include "server/server.h"

// Zirn that the player has not asked for. Their game hears of the new balance at once; what an answer names it adds up
// itself.
void Award(Player& player, const Decimal& zirn);
