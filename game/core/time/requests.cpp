#include "game/core/time/requests.h"

#include "engine/record/describe.h"

RECORD(ServerTimeValue, Time)
RECORD(GetServerTime)
REQUEST(GetServerTime)
