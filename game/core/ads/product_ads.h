// How often the game speaks of other things of its makers: their games, and the places where players talk.
#pragma once
#include "engine/record/table.h"

enum class EProductAdsType { None = 0, GameApps = 1, Telegram = 2, Twitter = 3, Partner = 4 };

struct ProductAdsSettingVo {
  EProductAdsType Type = EProductAdsType::None;
  int AppearanceFrequencyD = 0;  // days from one time to the next
  int NeedUnitLevel = 0;         // that the player has reached
};

class ProductsAdsSettingDatabase : public Table<ProductAdsSettingVo> {
 public:
  const ProductAdsSettingVo& GetProductAdsSettingByType(EProductAdsType type) const;
};
