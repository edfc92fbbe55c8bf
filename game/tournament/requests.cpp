#include "game/tournament/requests.h"

#include "engine/record/describe.h"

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
REQUEST(AddPoints, userId, tournamentId, data)
RECORD(RewardValue, lootboxId, rewardAmount)
RECORD(TournamentRewardValue, place, oldLeagueType, newLeagueType, rewardType, tournamentReward)
REQUEST(GetTournamentReward, userId)
