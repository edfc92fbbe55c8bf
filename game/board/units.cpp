#include "game/board/units.h"

#include "engine/record/color.h"
#include "engine/record/describe.h"

RECORD(ItemVo, Name, Id, Level, Parameters, Prices, UpgradeLevel)
TABLE(ItemVo, "ItemsDatabase")
RECORD(SpriteVo, Level, Sprite, SpriteLocked, SpriteTop, TrailColor)
TABLE(SpriteVo, "SpriteUnitsDatabase")
RECORD(UnitLevelColorVo, Id, BGColor, TextColor)
TABLE(UnitLevelColorVo, "UnitLevelColorDatabase")
RECORD(UnitExperienceVo, Level, Experience)
TABLE(UnitExperienceVo, "UnitExperienceDatabase")

const ItemVo& ItemsDatabase::Get(int id) const {
  return First(&ItemVo::Id, id, "[ItemsDatabase] Model not found id: ");
}
const ItemVo& ItemsDatabase::GetByLevel(int level) const {
  return First(&ItemVo::Level, level, "[ItemsDatabase] Model not found level: ");
}

int ItemsDatabase::GetMaxLevel() const {
  return std::max_element(Rows().begin(), Rows().end(), [](auto& a, auto& b) { return a.Level < b.Level; })->Level;
}

const SpriteVo& SpriteUnitsDatabase::GetModel(int level) const {
  return First(&SpriteVo::Level, level, "[SpriteDatabase] There is no Sprite with level: ");
}

const UnitLevelColorVo& UnitLevelColorDatabase::GetColorByLevel(int level) const {
  if (const auto* color =
          Rows().empty() ? nullptr : Find(&UnitLevelColorVo::Id, level % static_cast<int>(Rows().size())))
    return *color;
  throw std::out_of_range("[UnitLevelColorDatabase] Color by level " + std::to_string(level) +
                          " was not present in the dictionary.");
}
