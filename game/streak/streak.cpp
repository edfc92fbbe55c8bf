#include "game/core/app/feature.h"
#include "game/core/economy/balances.h"
#include "game/core/loading/message_listener.h"
#include "game/core/time/time_provider.h"
#include "game/streak/requests.h"

namespace {
// The days that a missed visit may cost are a balance like others.
class FreezeDays {
 public:
  void OnScopeStart() {
    streaks_ = OnSuccess<SignalGetStreakInfo>(signals_, [this](const StreakInfoValue& streak) {
      currencies_.SetCurrency(ECurrencyType::StreakFreeze, BigInteger(streak.freezeDays));
    });
  }

 private:
  CurrencyService& currencies_ = use;
  SignalBus& signals_ = use;
  Listening streaks_;
};

// A day counts when the player has seen it begin: who plays on past midnight asks anew.
class StreakRefresh {
 public:
  void OnScopeStart() {
    listens_ += OnSuccess<SignalGetStreakInfo>(
        signals_, [this](const StreakInfoValue& streak) { next_ms_ = time_.WhenToAsk(streak.updateDate); });
    listens_ += time_.NetworkTimeMM.OnChange([this](std::int64_t now) {
      if (!next_ms_ || now <= next_ms_ || !server_.CheckConnection()) return;
      next_ms_ = time_.WhenToAsk(now);  // if that comes to nothing
      server_.Send(GetStreakInfo{});
    });
  }

 private:
  SignalBus& signals_ = use;
  WebSockets& server_ = use;
  TimeProvider& time_ = use;
  std::int64_t next_ms_ = 0;
  Listenings listens_;
};

const Feature kStreak{"streak", [](Scope& project) {
                        project.Bind<FreezeDays>();
                        project.Bind<StreakRefresh>();
                        LoadWith<GetStreakInfo>(project, EMessageListenerType::Authorized);
                      }};
}  // namespace
