// How far a player has come on the island.
#include "game/board/board.h"
#include "game/map/requests.h"
#include "server/server.h"

namespace {
const Answer<GetAdventureMapStats> kMap = [](Player& player, const GetAdventureMapStats&) -> AdventureMapStatsValue {
  return {player.Get<int>(Player::kPlace, 1), {}};
};
const Answer<AdventureMapLevelUp> kMapUp = [](Player& player, const AdventureMapLevelUp& ask) -> Nothing {
  static const int places = static_cast<int>(LevelLocationsDatabase().Rows().size());
  const int place = player.Get<int>(Player::kPlace, 1);
  if (ask.level == 0 || ask.level > place) player.Set(Player::kPlace, std::min(place + 1, places));
  return {};
};
}  // namespace
