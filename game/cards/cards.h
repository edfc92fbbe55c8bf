// Cards: coaches and heirlooms, which make the player's units better.
#pragma once
#include <string>
#include <vector>

#include "engine/record/table.h"

enum class ECardType { Coach, Artifact };
enum class ECardRarity { Common, Rare, Epic };

struct CardSettingsVo {
  int Id = 0;
  std::string Name;
  ECardType Type = ECardType::Coach;
  ECardRarity Rarity = ECardRarity::Common;
  int MaxLevel = 0;
  int RequiredMapLevel = 0;
  int SkillId = 0;  // what the card does
};

class CardSettingsDatabase : public Table<CardSettingsVo> {
 public:
  const CardSettingsVo& Get(int id) const {
    return First(&CardSettingsVo::Id, id, "[CardSettingsDatabase] Card with id: {0} not found");
  }
};

// What a level costs: lessons, which come with further copies of the card, and notes, which depend on its rarity.
struct CardUpgradeScienceCostVo {
  ECardRarity Rarity = ECardRarity::Common;
  std::int64_t Science = 0;
};
struct CardUpgradeVo {
  int Level = 0;  // the one that is reached
  std::int64_t Experience = 0;
  std::vector<CardUpgradeScienceCostVo> Rarities;
};
struct CardUpgradePricesVo {
  std::int64_t Experience = 0, Science = 0;
};

class CardsUpgradeDatabase : public Table<CardUpgradeVo> {
 public:
  CardUpgradePricesVo GetPrices(int level, ECardRarity rarity) const;
};
