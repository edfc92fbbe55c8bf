#include "game/tournament/requests.h"

#include "engine/record/describe.h"

RECORD(TournamentInfoValue, tournamentType, tournamentId, nexUpdateDateMs, eventSendingInterval, conditionCount,
       isRegistered, registeredAppId, isRewardNotificationReceived)
RECORD(GetTournamentInfo, userId)
REQUEST(GetTournamentInfo)
RECORD(PlaceInPoolValue, place, score, userId, nickname)
RECORD(UserPlaceInPoolValue, place, score)
RECORD(PoolValue, nextUpdateLeaderboardDateMs, leagueType, places, myPlace, isPullStarted)
RECORD(GetMyPull, userId)
REQUEST(GetMyPull)
RECORD(TournamentRegistration, userId)
REQUEST(TournamentRegistration)
RECORD(EventDataParams, level, count)
RECORD(TournamentDataParams, units)
RECORD(AddPoints, userId, tournamentId, data)
REQUEST(AddPoints)
RECORD(RewardValue, lootboxId, rewardAmount)
RECORD(TournamentRewardValue, place, oldLeagueType, newLeagueType, rewardType, tournamentReward)
RECORD(GetTournamentReward, userId)
REQUEST(GetTournamentReward)
