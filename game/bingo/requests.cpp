#include "game/bingo/requests.h"

#include "engine/record/describe.h"
#include "game/core/messages/messages.h"

RECORD(BingoSeasonInfo, SeasonId, SeasonState, LastUpdateTimeMs, SeasonDurationMs, SeasonStartDelayMs)
RECORD(BingoItem, ItemId, Amount)
RECORD(BingoDataValue, BingoSeasonInfo, BingoItems)
RECORD(GetBingoData, userId)
REQUEST(GetBingoData)
ENDS_WAITING(SignalBingoData)
