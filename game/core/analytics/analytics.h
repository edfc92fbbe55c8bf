// Reports events to the analytics services: analytics_.Event(EventKey::ClickButton, {{"place", "quest"}}).
#pragma once
#include <functional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/device/services.h"
#include "engine/record/table.h"
#include "engine/scope/scope.h"
#include "game/core/analytics/event_key.h"
#include "game/core/common/settings.h"

// The values of an event by their names, in this order. The services don't read values of the last two kinds.
using EventValue = std::variant<std::string, int, float, bool, std::pair<int, float>>;
using EventParameters = std::vector<std::pair<std::string, EventValue>>;

struct IAnalyticsManager {
  virtual ~IAnalyticsManager() = default;
  // An event that is only a name has one empty text without a name.
  virtual void Event(std::string_view key, const EventParameters& parameters) = 0;
  virtual void Error(std::string_view /*condition*/, std::string_view /*where*/) {}
  virtual void ReportRevenue(const StorePurchase&) {}
};

// Passes events to all services, but none from a staging build. If one service fails, the others get them all the same.
class AnalyticsWrapper {
 public:
  void Event(std::string_view key) const;
  void Event(std::string_view key, const EventParameters& parameters) const;
  void Event(std::string_view key, float value) const;  // with a number that has no name
  void Error(std::string_view condition, std::string_view where) const;
  void ReportRevenue(const StorePurchase& purchase) const;

 private:
  void Tell(const std::function<void(IAnalyticsManager&)>& act) const;
  const Table<BuildSettingVo>& build_ = use;
  std::vector<IAnalyticsManager*> sinks_ = use;
};
