#include "game/wheel/requests.h"

#include "engine/record/describe.h"

RECORD(SpinStatsValue, LastSpinDate, AdSpinsAmount, keysAmount, lastSpinRewardKey)
RECORD(GetSpinRewards, userId)
REQUEST(GetSpinRewards)
RECORD(UseSpinValue, Key, receipt)
RECORD(UseSpin, userId, spinTypeId, receipt)
REQUEST(UseSpin)
RECORD(GetSpinJackpot, userId, receipt)
REQUEST(GetSpinJackpot)
RECORD(CollectSpinReward, userId, receipt)
REQUEST(CollectSpinReward)
