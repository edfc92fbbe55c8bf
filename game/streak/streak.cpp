#include "game/core/app/feature.h"
#include "game/core/economy/balances.h"
#include "game/core/loading/message_listener.h"
#include "game/streak/requests.h"

namespace {
// The days that a missed visit may cost are a balance like others.
class FreezeDays {
 public:
  void OnScopeStart() {
    streaks_ = signals_.On<SignalGetStreakInfo>([this](const SignalGetStreakInfo& streak) {
      if (streak.IsSuccess()) currencies_.SetCurrency(ECurrencyType::StreakFreeze, BigInteger(streak.Value.freezeDays));
    });
  }

 private:
  CurrencyService& currencies_ = use;
  SignalBus& signals_ = use;
  Listening streaks_;
};

const Feature kStreak{"streak", [](Scope& project) {
                        project.Bind<FreezeDays>();
                        LoadWith<GetStreakInfo>(project, EMessageListenerType::Authorized);
                      }};
}  // namespace
