#include "game/core/analytics/outside.h"

#include "game/core/analytics/analytics.h"
#include "game/core/app/feature.h"
#include "game/core/counters/counters.h"

namespace {
const Counted<SignalOutside> kDone{[](const SignalOutside& done) { return std::string(done.counter); }, kSaveAtOnce};

class OutsideEvents {
 public:
  void OnScopeStart() {
    listens_ += signals_.On<SignalOutside>([this](const SignalOutside& done) {
      if (!done.event.empty()) analytics_.Event(done.event);
    });
  }

 private:
  const AnalyticsWrapper& analytics_ = use;
  SignalBus& signals_ = use;
  Listenings listens_;
};

const Feature kOutside{"done outside", nullptr, [](Scope& game) { game.Bind<OutsideEvents>(); }};
}  // namespace
