#include "game/wheel/requests.h"

#include "engine/record/describe.h"

RECORD(SpinStatsValue, LastSpinDate, AdSpinsAmount, keysAmount, lastSpinRewardKey)
REQUEST(GetSpinRewards, userId)
RECORD(UseSpinValue, Key, receipt)
REQUEST(UseSpin, userId, spinTypeId, receipt)
REQUEST(GetSpinJackpot, userId, receipt)
REQUEST(CollectSpinReward, userId, receipt)
