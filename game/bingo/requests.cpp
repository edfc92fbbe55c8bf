#include "game/bingo/requests.h"

#include "engine/record/describe.h"

RECORD(BingoSeasonInfo, SeasonId, SeasonState, LastUpdateTimeMs, SeasonDurationMs, SeasonStartDelayMs)
RECORD(BingoItem, ItemId, Amount)
RECORD(BingoDataValue, BingoSeasonInfo, BingoItems)
RECORD(GetBingoData, userId)
REQUEST(GetBingoData)
RECORD(CraftBingoRecipeValues, BingoReceiptId, HardRewardAmount, JackpotRewardAmount)
RECORD(CraftBingoRecipe, userId, recipeId, receipt)
REQUEST(CraftBingoRecipe)
RECORD(GetBingoJackpotPool)
REQUEST(GetBingoJackpotPool)
RECORD(GetBingoJackpotWinnersInfo, userId)
REQUEST(GetBingoJackpotWinnersInfo)
