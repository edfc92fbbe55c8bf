#include "engine/time/date.h"
#include "game/boosts/boosts.h"
#include "game/core/app/feature.h"

namespace {
constexpr std::string_view kBought = "game.temporaryautorege";
}

void AutoMergeTemporaryService::OnScopeStart() {
  if (!preferences_.Has(Key())) return;
  if (const auto end = DateTimeHelper::FromText(preferences_.Get<std::string>(Key()))) end_ms_ = *end;
  Work();
}

void AutoMergeTemporaryService::AutoMergeActivate(int seconds) {
  const int free_until = bonuses_->TemporaryAutoMergeBonus.MaxLevelForUnlimitedOffers;
  if (profile_.Get<PlayerLevel>() > free_until && !GetAutoMergeTimeLeft())
    events_.AddValueCollector(EventLifeType::PlayerLife, kBought);
  end_ms_ = time_.NetworkTimeMM.Get() + seconds * 1000LL;
  preferences_.Set(Key(), DateTimeHelper::ToText(end_ms_));
  preferences_.Save();
  Work();
}

void AutoMergeTemporaryService::Work() {
  rounds_ = timers_.Every(kAutoMergeInterval, [this] {
    if (GetAutoMergeTimeLeft()) return merges_.OnAutoMerge();
    end_ms_ = 0;
    preferences_.Delete(Key());
    rounds_ = {};
  });
}

std::int64_t AutoMergeTemporaryService::GetAutoMergeTimeLeft() const {
  return std::max<std::int64_t>(end_ms_ - time_.NetworkTimeMM.Get() + 999, 0) / 1000;
}

bool AutoMergeTemporaryService::IsAutoMergeOfferAvailable() const {
  const TemporaryAutoMergeBonusVo& bonus = bonuses_->TemporaryAutoMergeBonus;
  return profile_.Get<PlayerLevel>() <= bonus.MaxLevelForUnlimitedOffers ||
         events_.GetKeyValue(EventLifeType::PlayerLife, kBought) <= bonus.AvailibleOffersAmount;
}

namespace {
const Counted<SignalSpeedBoost> kTailwind{"game.speedboost", &SignalSpeedBoost::Seconds};

const Feature kBoosts{"helping hands", nullptr, [](Scope& game) { game.Bind<AutoMergeTemporaryService>(); }};
}  // namespace
