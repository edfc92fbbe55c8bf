// Days in a row on which the player has played.
#pragma once
#include "server/server.h"

// The player has played today. Once a day that brings a reward, of which they are told: soft currency every day, a freeze
// day and more income for a full week, hard currency for a full month.
void CompleteDay(Player& player);
// Whether a save with this progress completes a day. Newcomers fly first: their days begin when the calendar opens for them.
bool CountsDays(const std::string& progress);
void GiveFreezeDays(Player& player, int amount);
