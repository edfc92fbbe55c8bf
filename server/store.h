// What is sold for money. Whoever sells something says what is in it, by the name that the product has as its `Resolver`:
//
//   const ProductContents kOffers{"NonConsumable", [](Player& player, const InAppProduct& offer) -> std::vector<Reward> {
//     return {{ERewardType::Hard_Currency, 10}, {ERewardType::Soft_Currency, 300}};
//   }};
//
// It is called once for each order, for the player who has paid; what lasts can be noted on the way. The rewards are paid as
// all others are (server/rewards.h), but for the zirn: what was bought can be moved to the wallet.
#pragma once
#include "game/core/store/store.h"
#include "server/server.h"

struct ProductContents {
  using Function = std::vector<Reward> (*)(Player& player, const InAppProduct& product);
  ProductContents(std::string_view resolver, Function contents);
};
