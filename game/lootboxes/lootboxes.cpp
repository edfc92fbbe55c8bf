#include "game/lootboxes/lootboxes.h"

#include "engine/record/describe.h"

RECORD(ScienceRewardSettingsVo, ScienceMin, ScienceMax)
RECORD(ZirnRewardSettingsVo, Amount, Weight)
RECORD(CardRewardSettingsVo, Rarity, ObligatoryAmount, AdditionalAmount, AdditionalDropProbability, DropAmountMin,
       DropAmountMax)
RECORD(BingoItemRewardSettingsVo, ObligatoryAmount, AdditionalItemChances)
RECORD(LootboxRewardVo, ScienceReward, ZirnRewards, CardRewards, BingoItemReward)
RECORD(LootboxSettingsVo, Id, Name, Rarity, Type, Price, Cooldown, MaxAvailable, Rewards)
TABLE(LootboxSettingsVo, "LootboxSettingsDatabase")

TABLE_CHECK(OneLootboxIsFreeAndAllCanBeFilled) {
  const LootboxSettingsDatabase boxes;
  const CardSettingsDatabase cards;
  int free = 0;
  for (const LootboxSettingsVo& box : boxes.Rows()) {
    free += box.Type == ELootboxType::FreeLootbox && box.Rarity == ELootboxRarity::Common && box.Cooldown > 0;
    if (box.Rewards.ZirnRewards.empty()) NoRow("a lootbox without zirn: ", {box.Id});
    for (const CardRewardSettingsVo& reward : box.Rewards.CardRewards) {
      cards.First(&CardSettingsVo::Rarity, reward.Rarity, "no card of a rarity that a lootbox holds: ");
    }
  }
  if (free != 1) NoRow("free lootboxes: ", {free});
}
