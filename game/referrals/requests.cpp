#include "game/referrals/requests.h"

#include "engine/record/describe.h"

RECORD(Referral, nickname, appId)
RECORD(ReferralTransaction, date, nickname, amount)
RECORD(ReferralsValue, referrals, referralTransactions)
REQUEST(GetReferrals, userId, appId)
REQUEST(SetPotentialReferrer, referrerId, referralId)
RECORD(ReferralsCountValue, count)
REQUEST(GetReferralsCount, userId)
