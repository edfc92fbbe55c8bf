#include "server/referrals.h"

#include "engine/time/date.h"
#include "game/core/common/settings.h"
#include "game/referrals/requests.h"
#include "server/economy.h"

namespace {
std::vector<std::string> InvitedBy(const Player& player) {
  return player.All().Owners("referrer", ToJson(player.Id()));
}
ReferralsCountValue CountOf(const Player& player) { return {static_cast<int>(InvitedBy(player).size())}; }

constexpr std::string_view kBrings = "referrer.brings", kFriends = "friends.bring", kBrought = "friends.brought";

const GameSettingVo& Settings() {
  static const Table<GameSettingVo> settings;
  return *settings;
}

// Pays the player who has invited this one, and notes it: one line for each day and friend. It has the friend's id, as
// the nickname may change.
void Bring(const Player& player, const Decimal& zirn) {
  if (zirn.Sign() <= 0) return;
  constexpr std::size_t kRemembered = 100;
  Player inviting = player.Another(player.Get<std::string>("referrer"));
  Award(inviting, zirn);
  auto brought = inviting.Get<std::vector<ReferralTransaction>>(kBrought);
  const std::string day = DateTimeHelper::ToText(player.NowMs()).substr(0, 10);
  if (brought.empty() || brought.front().date != day || brought.front().nickname != player.Id())
    brought.insert(brought.begin(), {.date = day, .nickname = player.Id()});
  brought.front().amount += zirn;
  if (brought.size() > kRemembered) brought.pop_back();
  inviting.Set(kBrought, brought);
}
}  // namespace

void FriendSignsUp(Player& player) {
  const auto referrer = player.Get<std::string>("referrer");
  if (referrer.empty() || player.Get<std::string>(Player::kEmail).empty() || player.Get<bool>(kBrings)) return;
  Player inviting = player.Another(referrer);
  const int friends = inviting.Get<int>(kFriends);
  if (friends >= Settings().MaxReferredAmount) return;
  inviting.Set(kFriends, friends + 1);
  player.Set(kBrings, true);
  Bring(player, Settings().ReferralRewardAmount);
}

void FriendSpends(const Player& player, const Decimal& zirn) {
  if (player.Get<bool>(kBrings)) Bring(player, (zirn * Settings().ReferralRewardPercent / 100).Truncated(2));
}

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
  FriendSignsUp(player);
}

namespace {
const Answer<SetPotentialReferrer> kSetReferrer = [](Player& player, const SetPotentialReferrer& ask) -> Nothing {
  SetReferrer(player, ask.referrerId);
  return {};
};

const Answer<GetReferrals> kReferrals = [](Player& player, const GetReferrals&) {
  ReferralsValue value{.referralTransactions = player.Get<std::vector<ReferralTransaction>>(kBrought)};
  for (ReferralTransaction& one : value.referralTransactions) one.nickname = player.Another(one.nickname).Nickname();
  for (const std::string& friend_id : InvitedBy(player)) {
    value.referrals.push_back({player.Another(friend_id).Nickname(), player.App()});
  }
  return value;
};

const Answer<GetReferralsCount> kCount = [](Player& player, const GetReferralsCount&) { return CountOf(player); };
}  // namespace
