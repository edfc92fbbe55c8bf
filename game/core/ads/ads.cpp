#include "game/core/ads/ads.h"

#include "game/core/app/feature.h"
#include "game/core/common/contexts.h"

namespace {
// Nobody brings films yet.
struct NoAds : IAdsProvider {
  void ShowRewardedAd(std::function<void()>, std::function<void()> on_error) override { on_error(); }
};

class AdsStateSystem {
 public:
  AdsStateSystem() {
    systems_.Start("AdsStateSystem", [this] { ads_.Replace<AdsState>(EAdsState::NotActive); });
    systems_.Changed<AdsState>(ads_, "AdsStateSystem", [this] {
      for (auto* listener : listeners_) listener->SetAdsState(ads_.Get<AdsState>());
    });
  }

 private:
  Systems& systems_ = use;
  AdvertisementContext& ads_ = use;
  std::vector<IAdsStateListener*> listeners_ = use;
};

const Feature kAds{"ads", nullptr, [](Scope& game) {
                     BindContext<AdvertisementContext>(game);
                     if (!game.Knows<IAdsProvider>()) game.Bind<NoAds>().As<IAdsProvider>();
                     game.Bind<AdsStateSystem>();
                   }};
}  // namespace
