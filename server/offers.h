// What a player can have for money, once each, and what is theirs for good.
#pragma once
#include "game/core/rewards/rewards.h"
#include "server/server.h"

// Whether the player hasn't got it yet, and hasn't refused it.
bool IsOffered(const Player& player, const std::string& key);
// What is in it. From then on it is the player's, and isn't offered any more.
std::vector<Reward> TakeOffer(Player& player, const std::string& key);
// It can be had once more, from the player's next start on.
void OfferAgain(Player& player, const std::string& key);

// Skills that a player owns for good.
void GiveOwnedSkill(Player& player, int id, int level);
bool OwnsSkill(const Player& player, ESkillStrategy strategy);
