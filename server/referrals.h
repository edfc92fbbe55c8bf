// Who invited whom.
#pragma once
#include "server/server.h"

// Why this one can't have invited the player: nobody is invited twice, by themselves, or by somebody they have invited.
ErrorCode CheckReferrer(const Player& player, const std::string& referrer);
// Throws a Refusal where CheckReferrer has a reason.
void SetReferrer(Player& player, const std::string& referrer);

// A friend who has an account brings zirn to whoever invited them: some at once, and a share of what they spend.
void FriendSignsUp(Player& player);
void FriendSpends(const Player& player, const Decimal& zirn);
