// Tells whoever counts how the game is played: analytics_.Event(EventKey::ClickButton, {{"place", "quest"}}).
#pragma once
#include <map>
#include <string>

#include "engine/scope/scope.h"
#include "game/analytics/event_key.h"

// Values by their names; an empty one stands for none.
using EventParameters = std::map<std::string, std::string>;

struct IAnalyticsManager {
  virtual ~IAnalyticsManager() = default;
  virtual void Event(std::string_view key, const EventParameters& parameters) = 0;
};

class AnalyticsWrapper {
 public:
  void Event(std::string_view key, const EventParameters& parameters = {}) {
    for (IAnalyticsManager* sink : sinks_) sink->Event(key, parameters);
  }

 private:
  std::vector<IAnalyticsManager*> sinks_ = use;
};
