// What the client asks of the server about things that are sold for money.
#pragma once
#include "game/core/net/protocol.h"

struct CollectOrderValue {
  Receipt receipt;
  bool isNew = false;  // false: it has arrived before, or belongs to another player
};
// The store says that this was paid. Its receipt has the id of the store's order.
struct CollectOrder {
  static constexpr Route kRoute{"torvanes", "lobby_collectOrder", ReplyStyle::OrNotice, "Purchase.Later"};
  using Reply = CollectOrderValue;
  std::string userId;
  Receipt receipt;
};

// How the store for play money tells the server of an order. A phone's store has a line of its own for that.
struct TellOrder {
  static constexpr Route kRoute{"store", "orderPaid", ReplyStyle::Silent};
  using Reply = Nothing;
  std::string order, product, account;
};
