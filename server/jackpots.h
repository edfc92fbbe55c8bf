// Jackpots belong to all players together. Others feed and win them, too.
#pragma once
#include "game/jackpots/jackpots.h"
#include "server/server.h"

const JackpotsDatabase& Jackpots();

Decimal JackpotPoolOf(const Player& player, EJackpot jackpot);
// A part of what was paid goes into the pool.
void FeedJackpot(const Player& player, EJackpot jackpot, const Decimal& paid);
// The player has won: all of it is theirs, and a new one begins. How much that was.
Decimal PayJackpot(Player& player, EJackpot jackpot);
