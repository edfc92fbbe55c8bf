// What the client tells the server of how it is played.
#pragma once
#include "game/core/net/protocol.h"

struct AnalyticsValue {
  bool isSuccess = false;
};
struct SendAnalytics {
  static constexpr Route kRoute{"analytics", "analytics_send", ReplyStyle::Silent};
  using Reply = AnalyticsValue;
  std::string userId, key, param, value;
};
