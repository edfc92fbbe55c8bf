// Whatever a player wins, by the same tables as in the game.
#pragma once
#include "game/core/rewards/rewards.h"
#include "server/server.h"

// What the game keeps itself (coins, boxes, boosts) is its own business.
void Grant(Player& player, const Reward& reward);
// A row of GameRewardsDatabase.
void Grant(Player& player, ERewardType type, int game_reward);
