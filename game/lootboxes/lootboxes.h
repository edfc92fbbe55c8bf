// Lootboxes, which players know as parcels: what each kind costs, how often it is free, and what may be in it. One entity
// stands for each kind. Whoever gives the player some says `requests_.Send(AddLootbox{kind, amount})`.
#pragma once
#include "engine/number/decimal.h"
#include "game/cards/cards.h"

enum class ELootboxRarity { Common = 0, Rare = 1, Epic = 2, Legendary = 3 };
enum class ELootboxType { FreeLootbox = 0, PaidLootbox = 1 };

namespace lootboxes {
struct Free : Flag {};  // comes by itself, and then again after a Cooldown
struct Rarity : Value<ELootboxRarity> {};
struct Price : Value<Decimal> {};         // as the table has it
struct MaxInStock : Value<int> {};        // a day
struct AvailableInStock : Value<int> {};  // still today
struct UsdtReward : Value<float> {};      // what the hard currency in the next one is worth
}  // namespace lootboxes

// Amount: how many the player has and hasn't opened. Timer: when the next free one comes.
struct LootboxContext : Context<LootboxContext, Destroyed, Key<Id>, Name, Timer, TimerTimeLeft, Cooldown, Amount,
                                lootboxes::AvailableInStock, lootboxes::Free, lootboxes::MaxInStock, lootboxes::Price,
                                lootboxes::Rarity, lootboxes::UsdtReward> {};
using LootboxEntity = Entity<LootboxContext>;

struct AddLootbox {
  int LootboxId = 0, Amount = 1;
};
// In the window that says what may be in it, and sells and opens it.
struct SignalShowLootbox {
  int LootboxId = 0;
};
struct SignalCardGet {  // so many copies of one card came out of a lootbox
  std::int64_t Amount = 0;
};
// The next free one comes in so many milliseconds.
struct SignalFreeLootboxAppNotification {
  std::int64_t NextLootboxTime = 0;
};
// The variables of a skill that gives parcels.
struct LootboxVariables {
  int LootBoxId = 0, Amount = 0;
};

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

// What a box is sure to hold, and what it may hold: for those who ask before they open it.
struct CardRewardLimitsVo {
  int LowerLimit = 0, UpperLimit = 0;
};
struct RarityCardRewardLimitsVo {
  ECardRarity Rarity = ECardRarity::Common;
  CardRewardLimitsVo Limits;
};
struct RarityCardRewardChanceVo {
  ECardRarity Rarity = ECardRarity::Common;
  float Chance = 0;
};

// Whoever keeps the jackpot binds one, and parcels say how likely it is: `game.Bind<...>().As<LootboxJackpotOdds>()`.
struct LootboxJackpotOdds {
  virtual ~LootboxJackpotOdds() = default;
  virtual float Probability() const = 0;  // in the cheapest one that costs something; dearer ones have more
  virtual float FreeProbability() const = 0;
};

// Whoever keeps the album of postcards binds one: `game.Bind<...>().As<PostcardAlbum>()`.
struct PostcardAlbum {
  struct Place {
    int Card = 0, Copies = 0;  // of the player
  };
  virtual ~PostcardAlbum() = default;
  virtual bool IsOpen() const = 0;  // a season runs, and the player may collect: else parcels hold no postcards
  virtual std::vector<Place> Places() const = 0;
};

class LootboxSettingsDatabase : public Table<LootboxSettingsVo> {
 public:
  using Table::Table;
  const LootboxSettingsVo& Get(int id) const {
    return First(&LootboxSettingsVo::Id, id, "[LootboxSettingsDatabase] Not found lootbox settings with id:{0}");
  }
  const LootboxSettingsVo& GetByType(ELootboxType type) const;
  // The first of those with the lowest price, free ones aside.
  const LootboxSettingsVo& GetCheapLootbox() const;
  // How many copies of cards it holds for sure, of each rarity that isn't left out.
  std::vector<RarityCardRewardLimitsVo> GetObligatoryCardLimits(int id,
                                                                const std::vector<ECardRarity>& exclude = {}) const;
  CardRewardLimitsVo GetSummaryObligatoryCardLimits(int id) const;  // of all rarities together
  RarityCardRewardLimitsVo GetMostRareCardLimits(int id) const;
  // The chances of the cards that may be in it; GetObligatoryCardLimits has those that always are.
  std::vector<RarityCardRewardChanceVo> GetPossibleCardChances(int id,
                                                               const std::vector<ECardRarity>& exclude = {}) const;
  double GetJackpotChance(int id, const LootboxJackpotOdds& odds) const;
  // The jackpot is in one of so many; 0: in none.
  int GetChanceRatio(int id, const LootboxJackpotOdds& odds) const;
  // In percent, for one more postcard.
  int GetChanceToAdditionalBingoItem(int id) const;
};
