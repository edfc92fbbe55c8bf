#include "game/daily_boxes/requests.h"

#include "engine/record/describe.h"

RECORD(DailyBoxesRewardVo, RewardType, Value, RewardId)
RECORD(DailyBoxesVo, Id, Rewards, QuestsAmount)
RECORD(DailyBoxesValue, dailyBoxesVos)
TABLE(DailyBoxesValue, "DailyBoxes")
RECORD(DailyBoxesState, id, isOpened, isAvailable)
RECORD(GetDailyBoxesValue, dailyBoxes, currentProgress)
REQUEST(GetDailyBoxes)
RECORD(ClaimDailyBoxesValue, claimedIds, receipt)
REQUEST(ClaimDailyBoxes, userId, receipt)
