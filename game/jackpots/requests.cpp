#include "game/jackpots/requests.h"

#include "engine/record/describe.h"

RECORD(JackpotPoolValue, Pool, WinDate)
RECORD(GetLootboxJackpotPool)
REQUEST(GetLootboxJackpotPool)
RECORD(JackpotWinner, UserId, Reward, WinDate, Nick, StatusId)
RECORD(JackpotWinnersInfoValue, Winners)
RECORD(GetLootboxJackpotWinnersInfo, userId)
REQUEST(GetLootboxJackpotWinnersInfo)
