#include "game/streak/requests.h"

#include "engine/record/describe.h"
#include "engine/record/table.h"

RECORD(StreakDayInfoValue, day, status)
RECORD(StreakInfoValue, updateDate, statusLeftDays, incomeLeftDays, currentDay, streak, isStreakLost, incomeBonus,
       incomeReward, hardReward, freezeDays, saveStreakPrice, nextDays, prevDays)
REQUEST(GetStreakInfo)
REQUEST(SaveStreak, userId, receipt)
REQUEST(RefusalToSaveStreak)
RECORD(StreakRewardValue, rewards, isHaveMaxBonus, receipt)
REQUEST(StreakReward)
RECORD(StreakSettingsVo, OfflineEarningRewardDuration, UnitRewardOffset)
TABLE(StreakSettingsVo, "StreakSettingsDatabase")
