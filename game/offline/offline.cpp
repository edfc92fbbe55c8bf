#include "game/offline/offline.h"

#include "engine/record/describe.h"
#include "game/core/app/feature.h"
#include "game/core/economy/balances.h"
#include "game/core/rewards/rewards.h"

RECORD(TimeTravelVariables, Seconds)
RECORD(TimeTravelOfferVariables, Hours)

SkillEntity* OfflineEarningService::NextToEnd() {
  SkillEntity* next = nullptr;
  for (SkillEntity& skill : context_.With<Id, skills::Apply, Timer, TimerTimeLeft>()) {
    if (!next || skill.Get<TimerTimeLeft>() < next->Get<TimerTimeLeft>()) next = &skill;
  }
  return next;
}

BigInteger OfflineEarningService::FastForward(std::int64_t seconds) {
  BigDecimal earned;
  std::int64_t passed = 0;
  bonuses_.RecalculateParameters();
  while (passed < seconds) {
    SkillEntity* ends = NextToEnd();
    if (ends && ends->Get<TimerTimeLeft>() >= seconds) ends = nullptr;  // it outlasts all of it
    const std::int64_t until = ends ? std::max(passed, ends->Get<TimerTimeLeft>()) : seconds;
    earned += BigDecimal(bonuses_.GetIncomePerSec()) * (until - passed);
    passed = until;
    if (!ends) break;
    skills_->Remove(*ends);
    bonuses_.RecalculateParameters();
  }
  return (earned * parameters_.MultiplierOf(EParameterType::OfflineEarning)).GetWholePart();
}

namespace {
class TimeTravelStrategy : public GiftStrategy<ESkillStrategy::TimeTravel, TimeTravelVariables> {
  void Give(const TimeTravelVariables& gift) override {
    currencies_.Addition(CurrencyVo{ECurrencyType::Soft, earnings_.FastForward(gift.Seconds)});
  }
  std::string Power(const TimeTravelVariables& gift) const override { return std::to_string(gift.Seconds) + "s"; }
  OfflineEarningService& earnings_ = use;
  CurrencyService& currencies_ = use;
};

class TimeWarpGiver : public RewardGiver {
 public:
  TimeWarpGiver() : RewardGiver(ERewardType::TimeWarp) {}
  void Give(const Reward& reward) override {
    currencies_.Addition(CurrencyVo{ECurrencyType::Soft, earnings_.FastForward(reward.Amount.ToInt64())});
  }

 private:
  OfflineEarningService& earnings_ = use;
  CurrencyService& currencies_ = use;
};

// Bought, so it ends no skill, and pays also those whose runway is empty.
class TimeTravelOfferStrategy : public GiftStrategy<ESkillStrategy::TimeTravelOffer, TimeTravelOfferVariables> {
  void Give(const TimeTravelOfferVariables& gift) override {
    const BigInteger income = bonuses_.GetIncomePerSec();
    const BigInteger seconds = gift.Hours * std::int64_t{3600};
    currencies_.Addition(
        CurrencyVo{ECurrencyType::Soft, seconds * (income.Sign() > 0 ? income : profile_.Get<MaxUnitLevel>())});
  }
  std::string Power(const TimeTravelOfferVariables& gift) const override { return std::to_string(gift.Hours) + "h"; }
  BonusTobbService& bonuses_ = use;
  CurrencyService& currencies_ = use;
  const PlayerProfileContext& profile_ = use;
};

const Feature kOffline{"offline",
                       [](Scope& project) {
                         project.Bind<OfflineEarningService>();
                         project.Bind<TimeTravelStrategy>().As<ISkillStrategy>();
                         project.Bind<TimeTravelOfferStrategy>().As<ISkillStrategy>();
                       },
                       [](Scope& game) { game.Bind<TimeWarpGiver>().As<RewardGiver>(); }};
}  // namespace
