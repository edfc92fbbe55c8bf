#include "game/jackpots/requests.h"

#include "engine/record/describe.h"

RECORD(JackpotPoolValue, Pool, WinDate)
REQUEST(GetLootboxJackpotPool)
RECORD(JackpotWinner, UserId, Reward, WinDate, Nick, StatusId)
RECORD(JackpotWinnersInfoValue, Winners)
REQUEST(GetLootboxJackpotWinnersInfo, userId)
