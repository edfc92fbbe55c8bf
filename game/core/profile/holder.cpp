#include "game/core/profile/holder.h"

#include "game/core/app/feature.h"
#include "game/core/common/contexts.h"

namespace {
class BonusesAndOffers {
 public:
  void OnScopeStart() {
    listens_ += OnSuccess<SignalOffersAndBonuses>(signals_, [this](const OffersAndBonusesValue& reply) {
      holder_.Replace<ActiveBonuses>(reply.Bonuses);
      holder_.Replace<AvailableOffers>(reply.Offers);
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
