// The statistics of a player. Events are not kept, as nobody evaluates them on the player's own machine.
#include <numeric>

#include "game/core/analytics/requests.h"
#include "server/statistics.h"

namespace {
const Answer<SendAnalytics> kAnalytics = [](Player&, const SendAnalytics&) -> AnalyticsValue { return {true}; };

float Short(const Decimal& amount) { return static_cast<float>(amount.ToDouble()); }

// The game asks once a session, so this also counts the sessions.
const Answer<GetUserStatsReport> kReport = [](Player& player, const GetUserStatsReport&) -> GetUserStatsReportValue {
  constexpr std::string_view kSince = "stats.since", kSessions = "stats.sessions";
  if (!player.Get<std::int64_t>(kSince)) player.Set(kSince, player.NowMs());
  stats::CountOne(player, kSessions);
  const auto best = player.Get<std::vector<Decimal>>(stats::kBestRewards);
  const auto paid = player.Get<std::int64_t>(stats::kPaidMs);
  return {.hardMaxReward = best.empty() ? 0 : Short(best.front()),
          .hardMax5Reward = best.empty() ? 0
                                         : Short(std::accumulate(best.begin(), best.end(), Decimal())) /
                                               static_cast<float>(best.size()),
          .registrationDate = DateTimeHelper::ToText(player.Get<std::int64_t>(kSince)),
          .sessionNumber = player.Get<int>(kSessions),
          .timeSinceLastPurchase = paid ? static_cast<int>(std::max<std::int64_t>(player.NowMs() - paid, 0) / 1000) : 0,
          .currencyHardSpent = Short(player.Get<Decimal>(stats::kSpentEver)),
          .offerPurchasedCount = player.Get<int>(stats::kOffers),
          .currencyHardEarned = Short(player.Get<Decimal>(stats::kEarned)),
          .isPaidUser = paid != 0,
          .currencyHardConvertCount = player.Get<int>(stats::kChanges)};
};
}  // namespace
