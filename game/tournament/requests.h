// What the client asks of the server about the tournament: players in one pool who merge for places and a better league.
#pragma once
#include "engine/number/decimal.h"
#include "game/core/net/protocol.h"

enum class ETournamentConditionType { Merge = 0 };
enum class EGroupTournamentLeagueType { Bronze, Silver, Gold, Platinum, Diamond };

struct TournamentInfoValue {
  ETournamentConditionType tournamentType = ETournamentConditionType::Merge;
  int tournamentId = 0;
  std::int64_t nexUpdateDateMs = 0;  // when the next one begins
  int eventSendingInterval = 0;      // seconds
  int conditionCount = 0;            // merges before a player may join
  bool isRegistered = false;
  int registeredAppId = 0;
  bool isRewardNotificationReceived = false;
};
struct GetTournamentInfo {
  static constexpr Route kRoute{"torvanes", "lobby_getTournamentInfo"};
  using Reply = TournamentInfoValue;
  std::string userId;
};
using SignalOnGetTournamentInfo = Replied<GetTournamentInfo>;

struct PlaceInPoolValue {
  int place = 0;
  std::int64_t score = 0;
  std::string userId, nickname;
};
struct UserPlaceInPoolValue {
  int place = 0, score = 0;
};
struct PoolValue {
  std::int64_t nextUpdateLeaderboardDateMs = 0;
  EGroupTournamentLeagueType leagueType = EGroupTournamentLeagueType::Bronze;
  std::vector<PlaceInPoolValue> places;
  UserPlaceInPoolValue myPlace;
  bool isPullStarted = false;
};
struct GetMyPull {
  static constexpr Route kRoute{"torvanes", "lobby_getMyPull"};
  using Reply = PoolValue;
  std::string userId;
};
using SignalOnGetMyPull = Replied<GetMyPull>;

struct TournamentRegistration {
  static constexpr Route kRoute{"torvanes", "lobby_registration", ReplyStyle::OnSuccess};
  using Reply = Nothing;
  std::string userId;
};
using SignalOnTournamentRegistration = Replied<TournamentRegistration>;

// Merges since the last report, by the level of the units.
struct EventDataParams {
  int level = 0, count = 0;
};
struct TournamentDataParams {
  std::vector<EventDataParams> units;
};
struct AddPoints {
  static constexpr Route kRoute{"torvanes", "lobby_addPoints"};
  using Reply = Nothing;
  std::string userId;
  int tournamentId = 0;
  std::string data;  // TournamentDataParams, as text
};
using SignalOnAddPoints = Replied<AddPoints>;

struct RewardValue {
  int lootboxId = 0;
  Decimal rewardAmount;
};
struct TournamentRewardValue {
  int place = 0;
  EGroupTournamentLeagueType oldLeagueType = EGroupTournamentLeagueType::Bronze;
  EGroupTournamentLeagueType newLeagueType = EGroupTournamentLeagueType::Bronze;
  int rewardType = -1;  // -1: none, 1: hard currency, 4: lootboxes
  std::vector<RewardValue> tournamentReward;
};
struct GetTournamentReward {
  static constexpr Route kRoute{"torvanes", "lobby_getReward", ReplyStyle::OnSuccess};
  using Reply = TournamentRewardValue;
  std::string userId;
};
using SignalOnGetTournamentReward = Replied<GetTournamentReward>;
