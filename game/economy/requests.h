// What the client asks of the server about money.
#pragma once
#include "engine/number/decimal.h"
#include "game/net/protocol.h"

struct TickerValue {
  std::string ticker;
  Decimal amount;
};
struct BalancesValue {
  std::vector<TickerValue> tickers;
};
struct GetMyBalancesWithRounding {
  static constexpr Route kRoute{"transactions", "balance_getMyBalancesWithRounding"};
  using Reply = BalancesValue;
};
using SignalBalancesWithRounding = Replied<GetMyBalancesWithRounding>;

struct TokenPriceValue {
  std::string ticker;
  double coefficient = 1;
};
struct HardPriceValue {
  TokenPriceValue input, output;
};
struct GetHardPrice {
  static constexpr Route kRoute{"torvanes", "lobby_getZirnPrice"};
  using Reply = HardPriceValue;
};
using SignalHardPrice = Replied<GetHardPrice>;

struct BuyTobbValue {
  std::int64_t Price = 0;
  int TobbId = 0;
};
struct BuyTobb {
  static constexpr Route kRoute{"torvanes", "lobby_buyTobb", ReplyStyle::OnSuccess};
  using Reply = BuyTobbValue;
  std::string userId;
  std::int64_t price = 0;
  int tobbId = 0;
};
using SignalBuyTobb = Replied<BuyTobb>;
