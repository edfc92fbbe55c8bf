#include "game/map/requests.h"

#include "engine/record/describe.h"

RECORD(AdventureMapStatsValue, Level, AvailableChests)
REQUEST(GetAdventureMapStats, userId)
REQUEST(AdventureMapLevelUp, userId, level)
