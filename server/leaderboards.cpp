// Two lists: who has earned most coins since they began, and who has spent most hard currency this week.
#include <algorithm>

#include "engine/number/big_integer.h"
#include "game/leaderboards/requests.h"
#include "server/economy.h"
#include "server/neighbours.h"

namespace {
constexpr std::size_t kTop = 20, kLongestScore = 1000;

const Answer<ShareScore> kShareScore = [](Player& player, const ShareScore& ask) -> Nothing {
  const bool digits = std::all_of(ask.score.begin(), ask.score.end(), [](char c) { return c >= '0' && c <= '9'; });
  if (ask.score.empty() || ask.score.size() > kLongestScore || !digits) throw Refusal{ErrorCode::InvalidScore};
  player.Set("score", ask.score);
  return {};
};

struct Earner {
  BigInteger score;
  std::string id, nickname;
};

// Each neighbour has ten times as much as the one before, so that there is always somebody to overtake.
std::vector<Earner> Earners(const Player& player) {
  std::vector<Earner> all;
  std::string zeros = "00";
  for (const Neighbour& one : Neighbours(1, 30)) {
    all.push_back(
        {BigInteger::Parse(std::to_string(1 + static_cast<int>(8 * one.zeal)) + zeros), one.id, one.nickname});
    zeros += '0';
  }
  for (const std::string& id : player.All().Everybody("score")) {
    const Player other = player.Another(id);
    all.push_back({BigInteger::Parse(other.Get<std::string>("score", "0")), id, other.Nickname()});
  }
  std::stable_sort(all.begin(), all.end(), [](const Earner& a, const Earner& b) { return a.score > b.score; });
  return all;
}

const Answer<GetSoftLeaderboardStats> kSoftLeaderboard = [](Player& player, const GetSoftLeaderboardStats&) {
  SoftLeaderboardStatsValue value;
  int place = 0;
  for (const Earner& one : Earners(player)) {
    ++place;
    if (value.Top.size() < kTop) value.Top.push_back({one.nickname, place, one.score.ToString()});
    if (one.id == player.Id()) value.MyPlace = {place, one.score.ToString()};
  }
  if (!value.MyPlace.Place) value.MyPlace = {place + 1, "0"};
  return value;
};

// --- spending. A part of all that was spent comes back to the first three.

constexpr int kPercent[] = {25, 15, 10};

struct Spender {
  Decimal spent;
  std::string id, nickname;
  int membership = Player::kPlainMembership;
};
struct Contest {
  std::vector<Spender> spenders;  // best first
  Decimal sum;

  Decimal RewardOf(std::size_t place) const {  // from 0
    return place < std::size(kPercent) ? (sum * kPercent[place] / 100).Truncated(2) : Decimal();
  }
};

Contest ContestOf(const Player& player, std::int64_t week) {
  Contest contest;
  const std::int64_t days =
      std::min<std::int64_t>(player.Today() + 3 - 7 * week, 7);  // neighbours spend a little every day
  for (const Neighbour& one : Neighbours(week, 15)) {
    contest.spenders.push_back({static_cast<int>(40 * one.zeal) * days, one.id, one.nickname});
  }
  for (const std::string& id : player.All().Everybody(Player::SpentKey(week))) {
    const Player other = player.Another(id);
    contest.spenders.push_back({other.Spent(week), id, other.Nickname(), other.Membership()});
  }
  std::stable_sort(contest.spenders.begin(), contest.spenders.end(),
                   [](const Spender& a, const Spender& b) { return a.spent > b.spent; });
  for (const Spender& one : contest.spenders) contest.sum += one.spent;
  return contest;
}

// Pays for the weeks that have ended since the player was last here; after a turn of the clock, what is more than was paid.
void PayRewards(Player& player) {
  const std::int64_t now = player.Week();
  for (std::int64_t week = std::max(player.Get<std::int64_t>("spent.paid"), now - 52); week < now; ++week) {
    if (player.Spent(week).Sign() <= 0) continue;
    const Contest contest = ContestOf(player, week);
    for (std::size_t place = 0; place < std::size(kPercent); ++place) {
      if (contest.spenders[place].id != player.Id()) continue;
      const std::string key = "spent.reward." + std::to_string(week);
      const Decimal reward = contest.RewardOf(place), paid = player.Get<Decimal>(key);
      if (reward <= paid) continue;
      Award(player, reward - paid);
      player.Set(key, reward);
    }
  }
  player.Set("spent.paid", now);
}

const Answer<GetTournamentLeaderboardStats> kSpenders = [](Player& player, const GetTournamentLeaderboardStats&) {
  PayRewards(player);
  const Contest contest = ContestOf(player, player.Week());
  TournamentLeaderboardStatsValue value{.MyPlace = {-1, "0"},
                                        .UpdateAt = player.EndOfWeek(),
                                        .OverallSpentSum = contest.sum.ToString(),
                                        .HardCurrencyRewardsPercentage{std::begin(kPercent), std::end(kPercent)}};
  int place = 0;
  for (const Spender& one : contest.spenders) {
    ++place;
    if (value.Top.size() < kTop) value.Top.push_back({one.nickname, place, one.membership, one.spent.ToString()});
    if (one.id == player.Id()) value.MyPlace = {place, one.spent.ToString()};
  }
  return value;
};

const Answer<GetPreviousTournamentStats> kLastWeek = [](Player& player, const GetPreviousTournamentStats&) {
  const Contest contest = ContestOf(player, player.Week() - 1);
  PreviousTournamentStatsValue value{.Total = contest.sum.ToString()};
  for (std::size_t i = 0; i < std::min(contest.spenders.size(), kTop); ++i) {
    const Spender& one = contest.spenders[i];
    value.Top.push_back({static_cast<int>(i) + 1, one.nickname, one.spent.ToString(), contest.RewardOf(i).ToString()});
  }
  return value;
};
}  // namespace
