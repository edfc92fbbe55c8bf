// Memberships, and how long each still runs. Of two memberships the better one runs first, then the other.
//
//   AddMembership(player, 4, 30);          // 30 days of gold, on top of what the player has; a reward does the same:
//   Pay(player, {{.Type = ERewardType::Membership, .Amount = 30, .Id = 4}});
#pragma once
#include "server/server.h"

struct RunningMembership {
  int Id = Player::kPlainMembership;
  std::int64_t EndMs = 0;  // 0: never
};
RunningMembership MembershipOf(const Player& player);
// The better one of those that ran on the day which ended at this moment.
int MembershipOn(const Player& player, std::int64_t day_end_ms);
void AddMembership(Player& player, int id, int days);
