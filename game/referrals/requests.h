// What the client asks of the server about friends who came by the player's invitation.
#pragma once
#include "engine/number/decimal.h"
#include "game/core/net/protocol.h"

struct Referral {
  std::string nickname;
  int appId = 0;
};
struct ReferralTransaction {
  std::string date, nickname;
  Decimal amount;
};
struct ReferralsValue {
  std::vector<Referral> referrals;
  std::vector<ReferralTransaction> referralTransactions;
};
struct GetReferrals {
  static constexpr Route kRoute{"brindlow", "wrapper_getReferrals"};
  using Reply = ReferralsValue;
  std::string userId;
  int appId = 0;
};
using SignalReferralsList = Replied<GetReferrals>;

struct SetPotentialReferrer {
  static constexpr Route kRoute{"referral", "referral_setPotentialReferral"};
  using Reply = Nothing;
  std::string referrerId, referralId;  // the player who invited, and the friend who came
};
using SignalPotentialReferrer = Replied<SetPotentialReferrer>;

struct ReferralsCountValue {
  int count = 0;
};
struct GetReferralsCount {
  static constexpr Route kRoute{"torvanes", "lobby_getReferralsCount", ReplyStyle::OrError};
  using Reply = ReferralsCountValue;
  std::string userId;
};
using SignalGetReferralsCount = Replied<GetReferralsCount>;
