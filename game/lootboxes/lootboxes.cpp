#include "game/lootboxes/lootboxes.h"

#include <cmath>

#include "engine/enum_name.h"
#include "engine/log.h"
#include "engine/record/describe.h"
#include "game/core/app/feature.h"
#include "game/core/common/contexts.h"
#include "game/core/economy/currency_utils.h"
#include "game/core/loading/process.h"
#include "game/core/rewards/rewards.h"
#include "game/core/skills/skills.h"
#include "game/lootboxes/requests.h"

RECORD(ScienceRewardSettingsVo, ScienceMin, ScienceMax)
RECORD(ZirnRewardSettingsVo, Amount, Weight)
RECORD(CardRewardSettingsVo, Rarity, ObligatoryAmount, AdditionalAmount, AdditionalDropProbability, DropAmountMin,
       DropAmountMax)
RECORD(BingoItemRewardSettingsVo, ObligatoryAmount, AdditionalItemChances)
RECORD(LootboxRewardVo, ScienceReward, ZirnRewards, CardRewards, BingoItemReward)
RECORD(LootboxSettingsVo, Id, Name, Rarity, Type, Price, Cooldown, MaxAvailable, Rewards)
TABLE(LootboxSettingsVo, "LootboxSettingsDatabase")
RECORD(LootboxVariables, LootBoxId, Amount)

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

const LootboxSettingsVo& LootboxSettingsDatabase::GetByType(ELootboxType type) const {
  const LootboxSettingsVo* box = Find(&LootboxSettingsVo::Type, type);
  if (!box) NoRow("[LootboxSettingsDatabase] Not found lootbox settings with type:{0}", {NameOf(type)});
  return *box;
}

const LootboxSettingsVo& LootboxSettingsDatabase::GetCheapLootbox() const {
  const LootboxSettingsVo* cheap = &**this;
  for (const LootboxSettingsVo& box : Rows()) {
    if (cheap->Price == 0 || (box.Price != 0 && box.Price < cheap->Price)) cheap = &box;
  }
  return *cheap;
}

namespace {
CardRewardLimitsVo LimitsOf(const CardRewardSettingsVo& reward) {
  return {reward.ObligatoryAmount * reward.DropAmountMin,
          reward.DropAmountMax * (reward.ObligatoryAmount + reward.AdditionalAmount)};
}
bool IsIn(const std::vector<ECardRarity>& rarities, ECardRarity rarity) {
  return std::ranges::find(rarities, rarity) != rarities.end();
}
}  // namespace

std::vector<RarityCardRewardLimitsVo> LootboxSettingsDatabase::GetObligatoryCardLimits(
    int id, const std::vector<ECardRarity>& exclude) const {
  std::vector<RarityCardRewardLimitsVo> limits;
  for (const CardRewardSettingsVo& reward : Get(id).Rewards.CardRewards) {
    if (reward.ObligatoryAmount > 0 && !IsIn(exclude, reward.Rarity))
      limits.push_back({reward.Rarity, LimitsOf(reward)});
  }
  return limits;
}

CardRewardLimitsVo LootboxSettingsDatabase::GetSummaryObligatoryCardLimits(int id) const {
  CardRewardLimitsVo sum;
  for (const RarityCardRewardLimitsVo& one : GetObligatoryCardLimits(id)) {
    sum.LowerLimit += one.Limits.LowerLimit;
    sum.UpperLimit += one.Limits.UpperLimit;
  }
  return sum;
}

RarityCardRewardLimitsVo LootboxSettingsDatabase::GetMostRareCardLimits(int id) const {
  const auto limits = GetObligatoryCardLimits(id);
  const auto rarest = std::ranges::max_element(limits, {}, &RarityCardRewardLimitsVo::Rarity);
  if (rarest == limits.end())
    NoRow("[LootboxSettingsDatabase] Not found card reward settings with rarity:{0}", {NameOf(ECardRarity::Common)});
  return *rarest;
}

std::vector<RarityCardRewardChanceVo> LootboxSettingsDatabase::GetPossibleCardChances(
    int id, const std::vector<ECardRarity>& exclude) const {
  std::vector<RarityCardRewardChanceVo> chances;
  for (const CardRewardSettingsVo& reward : Get(id).Rewards.CardRewards) {
    if (reward.ObligatoryAmount < 1 && !IsIn(exclude, reward.Rarity))
      chances.push_back({reward.Rarity, reward.AdditionalDropProbability});
  }
  return chances;
}

int LootboxSettingsDatabase::GetChanceToAdditionalBingoItem(int id) const {
  const std::vector<float>& chances = Get(id).Rewards.BingoItemReward.AdditionalItemChances;
  if (chances.empty()) return 0;
  float sum = 0;
  for (const float chance : chances) sum += chance;
  return static_cast<int>(std::ceil(sum * 100) / static_cast<double>(chances.size()));
}

namespace {
// The kinds of the table, and what the server knows of the player's own.
class LootboxProgressRecoveryProcess : public IProcess {
  void Do() override {
    for (const LootboxSettingsVo& box : settings_.Rows()) {
      Guarded(Name(), [&] { Create(box); });
    }
    Ask(GetLootboxesInfo{}, [this](const LootboxesInfoValue& own) {
      Ask(GetUsualLootboxTime{}, [this, own](const UsualLootboxTimeValue& times) {
        for (const CooldownedLootbox& box : own.CooldownedLootboxes) Restore(box, times);
        for (const UsualLootbox& box : own.UsualLootboxes) Restore(box);
        Complete();
      });
    });
  }
  void Create(const LootboxSettingsVo& box) {
    boxes_.Create()
        .Add<Id>(box.Id)
        .Add<::Name>(box.Name)
        .Add<lootboxes::Rarity>(box.Rarity)
        .Add<lootboxes::Price>(box.Price)
        .Add<lootboxes::MaxInStock>(box.MaxAvailable)
        .Add<lootboxes::AvailableInStock>(box.MaxAvailable)
        .Add<Amount>(0)
        .Add<lootboxes::UsdtReward>(0.f)
        .Set<lootboxes::Free>(box.Cooldown != 0);
  }
  void Restore(const CooldownedLootbox& own, const UsualLootboxTimeValue& times) {
    LootboxEntity* box = boxes_.Find<Id>(own.LootboxId);
    if (!box) return;
    const LootboxSettingsVo& settings = settings_.Get(own.LootboxId);
    const std::int64_t next = own.openedAmount == settings.MaxAvailable ? times.cooldownedLootboxLimitUpdatedAt
                                                                        : own.lastOpenTime + settings.Cooldown;
    if (time_.NetworkTimeMM.Get() < next) {
      box->Add<Timer>(next / 1000).Set<Cooldown>(true);
    } else {
      box->Replace<Amount>(1);
    }
    ShowReward(*box, own.zirnReward);
  }
  void Restore(const UsualLootbox& own) {
    LootboxEntity* box = boxes_.Find<Id>(own.LootboxId);
    if (!box) return;
    box->Replace<Amount>(own.amount);
    ShowReward(*box, own.zirnReward);
  }
  void ShowReward(LootboxEntity& box, const std::string& zirn) {
    Guarded(Name(), [&] {
      box.Replace<lootboxes::UsdtReward>(
          static_cast<float>(currencies_.GetUsdtCalculatedValue(Decimal::Parse(zirn)).ToDouble()));
    });
  }
  LootboxContext& boxes_ = use;
  const LootboxSettingsDatabase& settings_ = use;
  const CurrencyUtils& currencies_ = use;
  const TimeProvider& time_ = use;
};

class LootboxGifts {
 public:
  LootboxGifts() {
    systems_.Each<AddLootbox>("OnLootboxBoughtSystem", [this](const AddLootbox& gift) {
      LootboxEntity* box = boxes_.Find<Id>(gift.LootboxId);
      if (!box) throw std::out_of_range("[LootboxContext] there is no lootbox " + std::to_string(gift.LootboxId));
      box->Replace<Amount>(box->Get<Amount>() + gift.Amount);
      box->Replace<lootboxes::AvailableInStock>(std::max(box->Get<lootboxes::AvailableInStock>() - gift.Amount, 0));
    });
  }

 private:
  Systems& systems_ = use;
  LootboxContext& boxes_ = use;
};

class AddLootboxStrategy : public GiftStrategy<ESkillStrategy::AddLootbox, LootboxVariables> {
  void Give(const LootboxVariables& gift) override { requests_.Send(AddLootbox{gift.LootBoxId, gift.Amount}); }
  std::string Power(const LootboxVariables& gift) const override { return "+" + std::to_string(gift.Amount); }
  Requests& requests_ = use;
};

const Feature kLootboxes{"lootboxes",
                         [](Scope& project) {
                           BindContext<LootboxContext>(project, "LootboxEventSystems");
                           project.Bind<LootboxSettingsDatabase>().As<AnyTable>();
                           project.Bind<LootboxProgressRecoveryProcess>().As<IProcess>();
                           project.Bind<AddLootboxStrategy>().As<ISkillStrategy>();
                         },
                         [](Scope& game) {
                           game.Bind<LootboxGifts>();
                           game.Bind<SendingGiver<ERewardType::Lootbox, AddLootbox>>().As<RewardGiver>();
                         }};
}  // namespace
