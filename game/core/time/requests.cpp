#include "game/core/time/requests.h"

#include "engine/record/describe.h"

RECORD(ServerTimeValue, Time)
REQUEST(GetServerTime)
