// Zirn that the server pays by itself.
#pragma once
#include "server/server.h"

// Credits zirn that no request asks for, and tells the game the new balance. Zirn in an answer doesn't need this: the
// game adds it to the balance itself.
void Award(Player& player, const Decimal& zirn);
