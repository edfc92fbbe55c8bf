// The list of those who have earned most coins since they began.
#include <algorithm>

#include "engine/number/big_integer.h"
#include "game/leaderboards/requests.h"
#include "server/neighbours.h"
#include "server/server.h"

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
  for (const auto& [id, score] : player.All().Everybody("score")) {
    all.push_back(
        {BigInteger::Parse(FromJson<std::string>(score)), id, player.Another(id).Get<std::string>("nickname")});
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
}  // namespace
