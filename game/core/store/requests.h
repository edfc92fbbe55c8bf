// Requests about things that are sold for money.
#pragma once
#include "game/core/net/protocol.h"

struct CollectOrderValue {
  Receipt receipt;
  bool isNew = false;  // false: the order has arrived before, or belongs to another player
};
// Asks for what was bought in the store. The id of the receipt is that of the store's order.
struct CollectOrder {
  static constexpr Route kRoute{"torvanes", "lobby_collectOrder", ReplyStyle::OrNotice, "Purchase.Later"};
  using Reply = CollectOrderValue;
  std::string userId;
  Receipt receipt;
};

// How the store for play money reports an order. A phone's store reports to the server by itself.
struct TellOrder {
  static constexpr Route kRoute{"store", "orderPaid", ReplyStyle::Silent};
  using Reply = Nothing;
  std::string order, product, account;
};
