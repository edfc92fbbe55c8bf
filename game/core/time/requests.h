// The request for the server's time.
#pragma once
#include "game/core/net/protocol.h"

struct ServerTimeValue {
  std::int64_t Time = 0;  // unix milliseconds
};
struct GetServerTime {
  static constexpr Route kRoute{"torvanes", "lobby_getServerTime"};
  using Reply = ServerTimeValue;
};
using SignalServerTime = Replied<GetServerTime>;
