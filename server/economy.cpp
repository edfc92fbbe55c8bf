// Money: what a player owns, and the first things that can be bought.
#include "game/board/units.h"
#include "game/economy/balances.h"
#include "game/economy/requests.h"
#include "server/server.h"

namespace {
const Answer<GetMyBalancesWithRounding> kBalances = [](Player& player, const GetMyBalancesWithRounding&) -> BalancesWithRoundingValue {
  player.NeedAccount();
  BalancesWithRoundingValue value;
  static const Table<HardCurrencyKeysVo> keys;
  for (const HardSettingsVo& one : keys->settings) value.tickers.push_back({one.Key, player.Balance(one.Key)});
  return value;
};

const Answer<GetHardPrice> kPrice = [](Player&, const GetHardPrice&) -> VorlPriceValue { return {{"USDT", 1}, {"HARD", 1}}; };

bool SomeUnitCosts(std::int64_t price) {
  static const ItemsDatabase units;
  return std::any_of(units.Rows().begin(), units.Rows().end(), [price](const ItemVo& unit) {
    const auto* hard = FindRow(unit.Prices, &CurrencyStringVo::Type, ECurrencyType::Game);
    return hard && std::stoll(hard->Value) == price;
  });
}
// The client names the price, and no unit: so it must at least be one that some unit has.
const Answer<BuyTobb> kBuyTobb = [](Player& player, const BuyTobb& ask) -> BuyTobbValue {
  if (!SomeUnitCosts(ask.price)) throw Refusal{ErrorCode::InvalidPurchase};
  player.Charge(ask.price);
  return {.Price = ask.price, .TobbId = ask.tobbId};
};
}  // namespace
