#include "game/bingo/requests.h"

#include "engine/record/describe.h"

RECORD(BingoSeasonInfo, SeasonId, SeasonState, LastUpdateTimeMs, SeasonDurationMs, SeasonStartDelayMs)
RECORD(BingoItem, ItemId, Amount)
RECORD(BingoDataValue, BingoSeasonInfo, BingoItems)
REQUEST(GetBingoData, userId)
RECORD(CraftBingoRecipeValues, BingoReceiptId, HardRewardAmount, JackpotRewardAmount)
REQUEST(CraftBingoRecipe, userId, recipeId, receipt)
REQUEST(GetBingoJackpotPool)
REQUEST(GetBingoJackpotWinnersInfo, userId)
