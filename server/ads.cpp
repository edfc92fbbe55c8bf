// Tells the game whether this player can watch films for rewards.
#include "game/core/ads/requests.h"
#include "server/server.h"

namespace {
const Answer<GetAdsData> kAds = [](Player& player, const GetAdsData&) -> AdsDataValue {
  return {player.Get<bool>("ads", true)};
};
}  // namespace
