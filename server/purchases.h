// Purchases that may not have arrived in the game yet. Each stays open until a save of the game names its receipt.
#pragma once
#include "server/server.h"

std::vector<Receipt> OpenPurchasesOf(const Player& player);
// Opens a purchase for a reward that the server gives without a request.
void KeepOpen(Player& player, const Receipt& receipt);
void ClosePurchases(Player& player, const std::string& save);
