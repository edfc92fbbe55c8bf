#include "game/core/ads/product_ads.h"

#include "engine/record/describe.h"
#include "engine/scope/scope.h"
#include "game/core/app/feature.h"

RECORD(ProductAdsSettingVo, Type, AppearanceFrequencyD, NeedUnitLevel)
TABLE(ProductAdsSettingVo, "ProductsAdsSettingDatabase")

const ProductAdsSettingVo& ProductsAdsSettingDatabase::GetProductAdsSettingByType(EProductAdsType type) const {
  return First(&ProductAdsSettingVo::Type, type,
               "[ProductsAdsSettingDatabase] Not found product ads setting with type:{0}");
}

namespace {
const Feature kProductAds{"product ads", nullptr, [](Scope& game) { game.Bind<ProductsAdsSettingDatabase>(); }};
}  // namespace
