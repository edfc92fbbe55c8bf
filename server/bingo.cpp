// The season's collection. There is none yet: its items and recipes are still to be drawn.
#include "game/bingo/requests.h"
#include "server/server.h"

namespace {
const Answer<GetBingoData> kData = [](Player& player, const GetBingoData&) -> BingoDataValue {
  return {{.SeasonState = ESeasonState::Closed, .LastUpdateTimeMs = player.NowMs(), .SeasonDurationMs = kDayMs},
          player.Get<std::vector<BingoItem>>("bingo.items")};
};
}  // namespace
