// What was paid for and may not have arrived. It stays open until a save that came here names it.
#pragma once
#include "server/server.h"

std::vector<Receipt> OpenPurchasesOf(const Player& player);
// Opens a purchase that no request began: a reward that the server gives by itself.
void KeepOpen(Player& player, const Receipt& receipt);
void ClosePurchases(Player& player, const std::string& save);
