// What a player can still buy, and what they bought for good.
#include "game/offers/requests.h"
#include "server/server.h"

namespace {
const Answer<GetOffersAndBonuses> kOffers = [](Player& player, const GetOffersAndBonuses&) -> OffersAndBonusesValue {
  return {player.Get<std::vector<PermanentSkill>>("bonuses"), player.Get<std::vector<std::string>>("offers")};
};
const Answer<RefuseOffer> kRefuseOffer = [](Player& player, const RefuseOffer& ask) -> Nothing {
  auto offers = player.Get<std::vector<std::string>>("offers");
  if (!std::erase(offers, ask.offerKey)) throw Refusal{ErrorCode::OfferKeyNotExists};
  player.Set("offers", offers);
  return {};
};
}  // namespace
