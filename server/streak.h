// Days in a row.
#pragma once
#include "server/server.h"

// The player has played today. Once a day that brings a reward, of which they are told: soft currency every day, a freeze
// day and more income for a full week, hard currency for a full month.
void CompleteDay(Player& player);
void GiveFreezeDays(Player& player, int amount);
