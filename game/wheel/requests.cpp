#include "game/wheel/requests.h"

#include "engine/record/describe.h"

RECORD(SpinStatsValue, LastSpinDate, AdSpinsAmount, keysAmount, lastSpinRewardKey)
RECORD(GetSpinRewards, userId)
REQUEST(GetSpinRewards)
RECORD(UseSpinValue, Key)
RECORD(UseSpin, userId, spinTypeId)
REQUEST(UseSpin)
RECORD(GetSpinJackpot, userId)
REQUEST(GetSpinJackpot)
RECORD(CollectSpinReward, userId)
REQUEST(CollectSpinReward)
