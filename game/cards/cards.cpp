#include "game/cards/cards.h"

#include "engine/enum_name.h"
#include "engine/record/describe.h"
#include "game/core/skills/settings.h"

RECORD(CardSettingsVo, Id, Name, Type, Rarity, MaxLevel, RequiredMapLevel, SkillId)
TABLE(CardSettingsVo, "CardSettingsDatabase")
RECORD(CardUpgradeScienceCostVo, Rarity, Science)
RECORD(CardUpgradeVo, Level, Experience, Rarities)
TABLE(CardUpgradeVo, "CardsUpgradeDatabase")

TABLE_CHECK(EveryLevelOfACardHasAPrice) {
  const CardSettingsDatabase cards;
  const CardsUpgradeDatabase upgrades;
  for (const CardSettingsVo& card : cards.Rows()) {
    for (int level = 2; level <= card.MaxLevel; ++level) upgrades.GetPrices(level, card.Rarity);
  }
}

TABLE_CHECK(NoCardGivesAwayWhatIsSold) {
  const CardSettingsDatabase cards;
  const Table<SwitchableSkillsVo> sold;
  for (const CardSettingsVo& card : cards.Rows()) {
    if (sold.Find(&SwitchableSkillsVo::SkillId, card.SkillId)) throw std::runtime_error(card.Name);
  }
}

CardUpgradePricesVo CardsUpgradeDatabase::GetPrices(int level, ECardRarity rarity) const {
  const CardUpgradeVo& row =
      First(&CardUpgradeVo::Level, level, "[CardsUpgradeDatabase] Card upgrade with level: {0} not found");
  const auto* price = FindRow(row.Rarities, &CardUpgradeScienceCostVo::Rarity, rarity);
  if (!price)
    NoRow("[CardsUpgradeDatabase] Card upgrade prices with level: {0} and rarity: {1} not found",
          {level, NameOf(rarity)});
  return {row.Experience, price->Science};
}
