#include "game/core/analytics/requests.h"

#include "engine/record/describe.h"

RECORD(AnalyticsValue, isSuccess)
REQUEST(SendAnalytics, userId, key, param, value)
