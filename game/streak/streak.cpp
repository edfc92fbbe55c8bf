#include "game/streak/streak.h"

#include "engine/log.h"
#include "game/core/app/feature.h"
#include "game/core/counters/counters.h"
#include "game/core/economy/balances.h"
#include "game/core/loading/message_listener.h"
#include "game/core/parameters/parameters.h"
#include "game/core/profile/requests.h"

void DayStreakService::OnScopeStart() {
  listens_ += OnSuccess<SignalGetStreakInfo>(signals_, [this](const StreakInfoValue& streak) {
    next_ms_ = time_.WhenToAsk(streak.updateDate);
    Info.SetAndTell(streak);
  });
  listens_ += OnSuccess<SignalOnLogOut>(signals_, [this] {
    next_ms_ = 0;
    Info.SetAndTell({});
  });
  // A day counts when the player has seen it begin: who plays on past midnight asks anew.
  listens_ += time_.NetworkTimeMM.OnChange([this](std::int64_t now) {
    if (!next_ms_ || now <= next_ms_ || !server_.CheckConnection()) return;
    next_ms_ = time_.WhenToAsk(now);  // if that comes to nothing
    Ask();
  });
}

namespace {
const Counted<SignalCompleteStreak> kDays{"game.completestreak"};
constexpr const char* kInARow[] = {"game.gainstreak.1", "game.gainstreak.2", "game.gainstreak.3", "game.gainstreak.4"};
const Counted<SignalGainStreak> kGained{kInARow[0], kInARow[1], kInARow[2], kInARow[3], &SignalGainStreak::Value};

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

// Each week in a row makes the runway pay more, by day and by night.
class StreakIncome {
 public:
  void OnScopeStart() {
    info_ = streak_.Info.Watch([this](const StreakInfoValue& streak) {
      const std::string percent = streak.incomeBonus.empty() ? "0" : streak.incomeBonus;
      Guarded("StreakIncome", [&] { Apply(std::max(0.f, static_cast<float>(Decimal::Parse(percent).ToDouble()))); });
    });
  }

 private:
  void Apply(float percent) {
    if (percent == percent_) return;
    for (const EParameterType type : {EParameterType::Income, EParameterType::OfflineEarning}) {
      if (percent_ > 0) parameters_.Remove({type, EOperationType::Multiply, percent_ / 100});
      if (percent > 0) parameters_.Add({type, EOperationType::Multiply, percent / 100});
    }
    percent_ = percent;
  }

  DayStreakService& streak_ = use;
  ParameterService& parameters_ = use;
  float percent_ = 0;
  Listening info_;
};

// Errands and achievements that ask for days in a row go on from those that the player has already.
class StreakCounters {
 public:
  void OnScopeStart() {
    listens_ += streak_.Info.Watch([this](const StreakInfoValue& streak) {
      if (streak.streak > 0 && !counters_.GetKeyValue(EventLifeType::PlayerLife, kInARow[0])) {
        signals_.Fire(SignalGainStreak{streak.streak});
      }
    });
    listens_ += OnSuccess<SignalOnStreakReward>(signals_, [this] {
      signals_.Fire(SignalCompleteStreak{});
      signals_.Fire(SignalGainStreak{});
      streak_.Ask();
    });
    listens_ += OnSuccess<SignalOnRefuseToSaveStreak>(signals_, [this] {
      for (const char* key : kInARow) counters_.ResetValueCollector(EventLifeType::PlayerLife, key);
    });
  }

 private:
  DayStreakService& streak_ = use;
  GameEventManager& counters_ = use;
  SignalBus& signals_ = use;
  Listenings listens_;
};

const Feature kStreak{"streak",
                      [](Scope& project) {
                        project.Bind<FreezeDays>();
                        project.Bind<DayStreakService>();
                        LoadWith<GetStreakInfo>(project, EMessageListenerType::Authorized);
                      },
                      [](Scope& game) {
                        game.Bind<StreakIncome>();
                        game.Bind<StreakCounters>();
                      }};
}  // namespace
