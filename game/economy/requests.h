// What the client asks of the server about money.
#pragma once
#include "engine/number/decimal.h"
#include "game/net/protocol.h"

struct TickerBalanceEntry {
  std::string ticker;
  Decimal amount;
};
struct BalancesWithRoundingValue {
  std::vector<TickerBalanceEntry> tickers;
};
struct GetMyBalancesWithRounding {
  static constexpr Route kRoute{"transactions", "balance_getMyBalancesWithRounding"};
  using Reply = BalancesWithRoundingValue;
};
using SignalBalancesWithRounding = Replied<GetMyBalancesWithRounding>;

struct TokenPriceValue {
  std::string ticker;
  double coefficient = 0;  // what one base unit is worth in it
};
struct VorlPriceValue {
  TokenPriceValue input, output;
};
struct GetHardPrice {
  static constexpr Route kRoute{"torvanes", "lobby_getZirnPrice"};
  using Reply = VorlPriceValue;
};
using SignalHardPriceReply = Replied<GetHardPrice>;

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
