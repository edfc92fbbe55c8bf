// Lootboxes: what each kind costs, how often it is free, and what may be in it.
#pragma once
#include "game/cards/cards.h"

enum class ELootboxRarity { Common, Rare, Epic, Legendary };
enum class ELootboxType { FreeLootbox, PaidLootbox };

struct ScienceRewardSettingsVo {
  int ScienceMin = 0, ScienceMax = 0;
};
struct ZirnRewardSettingsVo {
  int Amount = 0;
  float Weight = 0;
};
struct CardRewardSettingsVo {
  ECardRarity Rarity = ECardRarity::Common;
  int ObligatoryAmount = 0;  // drops of this rarity in every box
  int AdditionalAmount = 0;  // further ones, each of them with this chance
  float AdditionalDropProbability = 0;
  int DropAmountMin = 0, DropAmountMax = 0;  // copies of the card in one drop
};
struct BingoItemRewardSettingsVo {
  int ObligatoryAmount = 0;
  std::vector<float> AdditionalItemChances;
};
struct LootboxRewardVo {
  ScienceRewardSettingsVo ScienceReward;
  std::vector<ZirnRewardSettingsVo> ZirnRewards;
  std::vector<CardRewardSettingsVo> CardRewards;
  BingoItemRewardSettingsVo BingoItemReward;
};
struct LootboxSettingsVo {
  int Id = 0;
  std::string Name;
  ELootboxRarity Rarity = ELootboxRarity::Common;
  ELootboxType Type = ELootboxType::FreeLootbox;
  std::int64_t Price = 0;
  std::int64_t Cooldown = 0;  // milliseconds between two free ones; 0 for a paid one
  int MaxAvailable = 0;       // a day
  LootboxRewardVo Rewards;
};

class LootboxSettingsDatabase : public Table<LootboxSettingsVo> {
 public:
  const LootboxSettingsVo& Get(int id) const {
    return First(&LootboxSettingsVo::Id, id, "[LootboxSettingsDatabase] Not found lootbox settings with id:{0}");
  }
};
