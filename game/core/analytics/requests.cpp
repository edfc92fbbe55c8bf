#include "game/core/analytics/requests.h"

#include "engine/record/describe.h"

RECORD(AnalyticsValue, isSuccess)
RECORD(SendAnalytics, userId, key, param, value)
REQUEST(SendAnalytics)
