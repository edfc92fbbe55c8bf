// Whatever a player wins, by the same tables as in the game.
#pragma once
#include "game/core/rewards/rewards.h"
#include "server/server.h"

// False for what the game keeps itself: coins, boxes, boosts.
bool Grant(Player& player, const Reward& reward);
// A row of GameRewardsDatabase.
bool Grant(Player& player, ERewardType type, int game_reward);
