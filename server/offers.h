// Offers, which a player can have once each, and skills that a player owns for good.
#pragma once
#include "game/core/rewards/rewards.h"
#include "server/server.h"

// Whether the player has neither got nor refused the offer yet.
bool IsOffered(const Player& player, const std::string& key);
// Returns the contents of the offer, and doesn't offer it any more.
std::vector<Reward> TakeOffer(Player& player, const std::string& key);
// Offers it once more. The game shows it from its next start on.
void OfferAgain(Player& player, const std::string& key);

// Skills that a player owns for good.
void GiveOwnedSkill(Player& player, int id, int level);
bool OwnsSkill(const Player& player, ESkillStrategy strategy);
