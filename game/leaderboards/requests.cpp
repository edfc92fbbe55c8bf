#include "game/leaderboards/requests.h"

#include "engine/record/describe.h"

RECORD(CompetitionPlace, Place, Score)
RECORD(LeaderboardTopEntry, Nickname, Place, Score)
RECORD(SoftLeaderboardStatsValue, MyPlace, Top)
RECORD(GetSoftLeaderboardStats, userId)
REQUEST(GetSoftLeaderboardStats)
RECORD(ShareScore, userId, score)
REQUEST(ShareScore)
RECORD(TournamentTopEntry, Nickname, Place, MembershipId, Score)
RECORD(TournamentLeaderboardStatsValue, MyPlace, Top, UpdateAt, OverallSpentSum, HardCurrencyRewardsPercentage,
       GoldMembershipDaysRewardAmount, SilverMembershipDaysRewardAmount)
RECORD(GetTournamentLeaderboardStats, userId)
REQUEST(GetTournamentLeaderboardStats)
RECORD(PreviousTournamentEntry, Place, Nickname, Score, Reward)
RECORD(PreviousTournamentStatsValue, Top, Total)
RECORD(GetPreviousTournamentStats)
REQUEST(GetPreviousTournamentStats)
