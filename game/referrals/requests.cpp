#include "game/referrals/requests.h"

#include "engine/record/describe.h"

RECORD(Referral, nickname, appId)
RECORD(ReferralTransaction, date, nickname, amount)
RECORD(ReferralsValue, referrals, referralTransactions)
RECORD(GetReferrals, userId, appId)
REQUEST(GetReferrals)
RECORD(SetPotentialReferrer, referrerId, referralId)
REQUEST(SetPotentialReferrer)
RECORD(ReferralsCountValue, count)
RECORD(GetReferralsCount, userId)
REQUEST(GetReferralsCount)
