#include "game/core/ads/requests.h"

#include "engine/record/describe.h"

RECORD(AdsDataValue, isAdsActive)
REQUEST(GetAdsData)
