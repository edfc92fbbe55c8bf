// Whatever a player wins, by the same tables as in the game. What the server keeps it credits itself; the receipt names that,
// and all that the game is to hand over, which `claims_` does there (game/core/rewards/claims.h).
//
//   done.receipt = Pay(player, {{ERewardType::Hard_Currency, 10}});               // in the answer to a claim
//   player.Tell<StreakReward>({days, is_best, PayUnasked(player, {{ERewardType::FreezeDay}})});
#pragma once
#include "game/core/rewards/rewards.h"
#include "server/server.h"

constexpr std::string_view kWonZirn = "BHARD", kBoughtZirn = "HARD";  // only this one can leave the game

// The request has a receipt too: by that one the reward is paid once, however often it is asked for.
Receipt Pay(Player& player, std::vector<Reward> rewards, std::string_view zirn = kWonZirn);
// Where nobody has asked. A game that doesn't hear of it finds it at its next start.
Receipt PayUnasked(Player& player, std::vector<Reward> rewards, std::string_view zirn = kWonZirn);

// For what is shown in another way, or later. False for what the game keeps itself: coins, boxes, boosts.
bool Grant(Player& player, const Reward& reward, std::string_view zirn = kWonZirn);
// A row of GameRewardsDatabase.
bool Grant(Player& player, ERewardType type, int game_reward);
