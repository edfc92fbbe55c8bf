#include "game/tournament/requests.h"

#include "engine/record/describe.h"
#include "engine/record/table.h"

RECORD(TournamentInfoValue, tournamentType, tournamentId, nexUpdateDateMs, eventSendingInterval, conditionCount,
       isRegistered, registeredAppId, isRewardNotificationReceived)
REQUEST(GetTournamentInfo, userId)
RECORD(PlaceInPoolValue, place, score, userId, nickname)
RECORD(UserPlaceInPoolValue, place, score)
RECORD(PoolValue, nextUpdateLeaderboardDateMs, leagueType, places, myPlace, isPullStarted)
REQUEST(GetMyPull, userId)
REQUEST(TournamentRegistration, userId)
RECORD(EventDataParams, level, count)
RECORD(TournamentDataParams, units)
REQUEST(AddPoints, userId, tournamentId, data, batch)
RECORD(LeaderRewardItemValue, rewardType, rewardAmount, lootboxId)
RECORD(LeaderRewardValue, place, items)
RECORD(GroupTournamentLeagueInfoValue, rewards, league, upgradePlace, downgradePlace)
TABLE(GroupTournamentLeagueInfoValue, "PullTournaments")
RECORD(RewardValue, lootboxId, rewardAmount)
RECORD(TournamentRewardValue, place, oldLeagueType, newLeagueType, rewardType, tournamentReward, receipt)
REQUEST(GetTournamentReward, userId, receipt)

std::int64_t PointsOf(const std::vector<EventDataParams>& units) {
  std::int64_t points = 0;
  for (const EventDataParams& one : units) points += std::int64_t{one.level} * one.count;
  return points;
}

std::vector<LeaderRewardItemValue> GroupTournamentLeagueInfoValue::RewardOf(int place) const {
  const LeaderRewardValue* reward = FindRow(rewards, &LeaderRewardValue::place, place);
  return reward ? reward->items : std::vector<LeaderRewardItemValue>();
}
