#include "game/core/profile/holder.h"

#include "game/core/app/feature.h"
#include "game/core/common/contexts.h"

namespace {
class BonusesAndOffers {
 public:
  void OnScopeStart() {
    listens_ += signals_.On<SignalOffersAndBonuses>([this](const SignalOffersAndBonuses& reply) {
      if (!reply.IsSuccess()) return;
      holder_.Replace<ActiveBonuses>(reply.Value.Bonuses);
      holder_.Replace<AvailableOffers>(reply.Value.Offers);
    });
  }

 private:
  SignalBus& signals_ = use;
  HolderContext& holder_ = use;
  Listenings listens_;
};

const Feature kHolder{"holder",
                      [](Scope& project) {
                        BindContext<HolderContext>(project);
                        project.Bind<BonusesAndOffers>();
                      },
                      nullptr, -90};
}  // namespace
