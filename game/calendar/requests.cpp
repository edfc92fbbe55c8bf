#include "game/calendar/requests.h"

#include "engine/record/describe.h"

RECORD(WeeklyCalendar, dayId, isClaimed, isAvailable)
RECORD(GetUserCalendarValue, calendar, currentProgress)
REQUEST(GetUserCalendar)
RECORD(ClaimCalendarRewardValue, dayId, adRewardMultiplier, coachExp, coachId, receipt)
REQUEST(ClaimCalendarReward, userId, dayId, isAdsClaim, endDateMM, receipt)
