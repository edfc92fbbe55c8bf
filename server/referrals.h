// Which players have invited which others.
#pragma once
#include "server/server.h"

// Success if `referrer` can count as the one who invited the player, else the reason why not: the player was invited
// before, for example, or has invited the referrer.
ErrorCode CheckReferrer(const Player& player, const std::string& referrer);
// Throws a Refusal where CheckReferrer has a reason.
void SetReferrer(Player& player, const std::string& referrer);

// A friend with an account brings zirn to the player who invited them: some at once, and a share of what they spend.
void FriendSignsUp(Player& player);
void FriendSpends(const Player& player, const Decimal& zirn);
