// Whether there are films.
#include "game/core/ads/requests.h"
#include "server/server.h"

namespace {
const Answer<GetAdsData> kAds = [](Player& player, const GetAdsData&) -> AdsDataValue {
  return {player.Get<bool>("ads", true)};
};
}  // namespace
