#include "server/ranks.h"

#include "game/ranks/ranks.h"
#include "server/section.h"

namespace {
const ServerSection<RankAirdropValue> kSection;
}  // namespace

void GiveRankPoints(Player& player, const Decimal& price) {
  static const Table<RankAirdropValue> section;
  player.Credit(kRankPointsTicker, RankPointsFor(section.Rows(), price));
}
