#include "game/leaderboards/requests.h"

#include "engine/record/describe.h"

RECORD(CompetitionPlace, Place, Score)
RECORD(LeaderboardTopEntry, Nickname, Place, Score)
RECORD(SoftLeaderboardStatsValue, MyPlace, Top)
RECORD(GetSoftLeaderboardStats, userId)
REQUEST(GetSoftLeaderboardStats)
RECORD(ShareScore, userId, score)
REQUEST(ShareScore)
