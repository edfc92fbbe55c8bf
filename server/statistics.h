// What is counted of each player for the makers, beside what other files keep.
#pragma once
#include "server/server.h"

namespace stats {
inline constexpr std::string_view kEarned = "stats.earned",  // hard currency that was won
    kBestRewards = "stats.best",                             // the five highest of these prizes
    kSpentEver = "stats.spent",                              // hard currency, too
    kPaidMs = "stats.paid",                                  // when something was last bought for money
    kOffers = "stats.offers",                                // that were bought
    kChanges = "stats.changes";                              // from one pocket into another
inline void CountOne(Player& player, std::string_view key) { player.Set(key, player.Get<int>(key) + 1); }
}  // namespace stats
