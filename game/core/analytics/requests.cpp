#include "game/core/analytics/requests.h"

#include "engine/record/describe.h"

RECORD(AnalyticsValue, isSuccess)
REQUEST(SendAnalytics, userId, key, param, value)
RECORD(GetUserStatsReportValue, hardMaxReward, hardMax5Reward, registrationDate, sessionNumber, hasWithdrawals,
       totalWithdrawalAmount, timeSinceLastWithdrawal, timeSinceLastPurchase, currencyHardSpent, offerPurchasedCount,
       currencyHardEarned, isPaidUser, clearDeposit, currencyHardConvertCount)
REQUEST(GetUserStatsReport)
