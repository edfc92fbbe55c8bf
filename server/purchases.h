// What was paid for and may not have arrived. It stays open until a save that came here names it.
#pragma once
#include "server/server.h"

std::vector<Receipt> OpenPurchasesOf(const Player& player);
// One that nobody has asked for.
void KeepOpen(Player& player, const Receipt& receipt);
void ClosePurchases(Player& player, const std::string& save);
