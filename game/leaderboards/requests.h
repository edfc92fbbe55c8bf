// What the client asks of the server about the list of those who have earned most.
#pragma once
#include "game/net/protocol.h"

struct CompetitionPlace {
  int Place = 0;
  std::string Score;
};
struct LeaderboardTopEntry {
  std::string Nickname;
  int Place = 0;
  std::string Score;
};
struct SoftLeaderboardStatsValue {
  CompetitionPlace MyPlace;
  std::vector<LeaderboardTopEntry> Top;
};
struct GetSoftLeaderboardStats {
  static constexpr Route kRoute{"torvanes", "lobby_getSoftLeaderboardStats"};
  using Reply = SoftLeaderboardStatsValue;
  std::string userId;
};
using SignalLeaderboardList = Replied<GetSoftLeaderboardStats>;

struct ShareScore {
  static constexpr Route kRoute{"torvanes", "lobby_shareScore", ReplyStyle::Silent};
  using Reply = Nothing;
  std::string userId, score;  // all coins ever earned
};
