#include "server/referrals.h"

#include "game/referrals/requests.h"

namespace {
std::vector<std::string> InvitedBy(const Player& player) {
  return player.All().Owners("referrer", ToJson(player.Id()));
}
ReferralsCountValue CountOf(const Player& player) { return {static_cast<int>(InvitedBy(player).size())}; }
}  // namespace

ErrorCode CheckReferrer(const Player& player, const std::string& referrer) {
  if (referrer == player.Id()) return ErrorCode::UserWhoInvitesAndInvitedUserAreSame;
  if (!player.Get<std::string>("referrer").empty()) return ErrorCode::InvitedUserWasInvitedBefore;
  const Player inviting = player.Another(referrer);
  if (!inviting.Get<bool>("known")) return ErrorCode::UserWhoInvitesDoesNotExists;
  if (inviting.Get<std::string>("referrer") == player.Id()) return ErrorCode::CrossreferralNotAllowed;
  return ErrorCode::Success;
}

void SetReferrer(Player& player, const std::string& referrer) {
  if (const ErrorCode no = CheckReferrer(player, referrer); no != ErrorCode::Success) throw Refusal{no};
  player.Set("referrer", referrer);
  const Player inviting = player.Another(referrer);
  inviting.Tell<GetReferralsCount>(CountOf(inviting));
}

namespace {
const Answer<SetPotentialReferrer> kSetReferrer = [](Player& player, const SetPotentialReferrer& ask) -> Nothing {
  SetReferrer(player, ask.referrerId);
  return {};
};

const Answer<GetReferrals> kReferrals = [](Player& player, const GetReferrals&) {
  ReferralsValue value;
  for (const std::string& friend_id : InvitedBy(player)) {
    value.referrals.push_back({player.Another(friend_id).Nickname(), player.App()});
  }
  return value;
};

const Answer<GetReferralsCount> kCount = [](Player& player, const GetReferralsCount&) { return CountOf(player); };
}  // namespace
