#include "game/leaderboards/requests.h"

#include "engine/record/describe.h"

RECORD(CompetitionPlace, Place, Score)
RECORD(LeaderboardTopEntry, Nickname, Place, Score)
RECORD(SoftLeaderboardStatsValue, MyPlace, Top)
REQUEST(GetSoftLeaderboardStats, userId)
REQUEST(ShareScore, userId, score)
RECORD(TournamentTopEntry, Nickname, Place, MembershipId, Score)
RECORD(TournamentLeaderboardStatsValue, MyPlace, Top, UpdateAt, OverallSpentSum, HardCurrencyRewardsPercentage,
       GoldMembershipDaysRewardAmount, SilverMembershipDaysRewardAmount)
REQUEST(GetTournamentLeaderboardStats, userId)
RECORD(PreviousTournamentEntry, Place, Nickname, Score, Reward)
RECORD(PreviousTournamentStatsValue, MyPlace, Top, Total)
REQUEST(GetPreviousTournamentStats)
