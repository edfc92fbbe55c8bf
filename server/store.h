// What is sold for money. A feature tells the contents of its products, which have its name as their `Resolver`:
//
//   const ProductContents kOffers{"NonConsumable", [](Player& player, const InAppProduct& offer) -> std::vector<Reward> {
//     return {{ERewardType::Hard_Currency, 10}, {ERewardType::Soft_Currency, 300}};
//   }};
//
// The function is called once for each order, for the player who has paid. Its rewards are paid like all others
// (server/rewards.h), but their zirn counts as bought: the player can move it to the wallet.
#pragma once
#include "game/core/store/store.h"
#include "server/server.h"

struct ProductContents {
  using Function = std::vector<Reward> (*)(Player& player, const InAppProduct& product);
  ProductContents(std::string_view resolver, Function contents);
};
