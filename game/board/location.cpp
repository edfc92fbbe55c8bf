#include "game/board/location.h"

#include "engine/record/color.h"
#include "engine/record/describe.h"
#include "game/core/app/feature.h"

RECORD(LocationVo, Id, Name, Multiply, Condition)
TABLE(LocationVo, "LevelLocationsDatabase")
RECORD(LocationStyleVo, GameLocationBackground, GameLocationHangar, TrackPlaceColor, FinishColor)
RECORD(LocationSettingVo, LocationId, LocationSprite, LocationLockedSprite, Style)
TABLE(LocationSettingVo, "LevelLocationSettingsDatabase")

TABLE_CHECK(EveryPlaceHasALookAndTheWayGoesUp) {
  const Table<LocationVo> places;
  const Table<LocationSettingVo> looks;
  int id = 0, condition = -1;
  for (const LocationVo& place : places.Rows()) {
    looks.First(&LocationSettingVo::LocationId, place.Id, "no look for place ");
    if (place.Id != ++id || place.Condition <= condition)
      throw std::runtime_error("places must be numbered and ever harder to reach");
    condition = place.Condition;
  }
}

LevelLocationsService::LevelLocationsService() {
  profile_.Replace<LocationLevel>(std::clamp(profile_.Get<LocationLevel>(), 1, locations_.Rows().back().Id));
}

void LevelLocationsService::OnScopeStart() { SetLocation(); }

void LevelLocationsService::SetLocation() {
  const int level = profile_.Get<LocationLevel>();
  const LocationVo& place =
      locations_.First(&LocationVo::Id, level, "[LevelLocationsDatabase] Can't find location with id: {0}");
  profile_.Replace<LocationMultiplier>(place.Multiply);
  parameters_.SetLocationMultiplier(place.Multiply);
  signals_.Fire(
      SignalLocationSettings{looks_.First(&LocationSettingVo::LocationId, level,
                                          "[LevelLocationSettingsDatabase] Location setting with id: {0} not found")});
}

bool LevelLocationsService::IsCanTransition() const {
  const LocationVo* next = locations_.Find(&LocationVo::Id, profile_.Get<LocationLevel>() + 1);
  return next && profile_.Get<MaxUnitLevel>() >= next->Condition;
}

namespace {
const Feature kLocation{"location", nullptr, [](Scope& game) {
                          game.Bind<Table<LocationVo>>();
                          game.Bind<Table<LocationSettingVo>>();
                          game.Bind<LevelLocationsService>().Order(1);
                        }};
}
