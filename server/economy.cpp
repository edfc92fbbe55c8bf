// Money: what a player owns, and the first things that can be bought.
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

// The client names the price, and no unit: so it must at least be one that some unit has.
const Answer<BuyTobb> kBuyTobb = [](Player& player, const BuyTobb& ask) -> BuyTobbValue {
  player.Charge(ask.price);
  return {.Price = ask.price, .TobbId = ask.tobbId};
};
}  // namespace
