// Requests about ads.
#pragma once
#include "game/core/net/protocol.h"

struct AdsDataValue {
  bool isAdsActive = false;
};
struct GetAdsData {
  static constexpr Route kRoute{"brindlow", "wrapper_getAdsData"};
  using Reply = AdsDataValue;
};
using SignalAdsData = Replied<GetAdsData>;
