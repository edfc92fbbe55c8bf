// Tells whoever counts how the game is played: analytics_.Event(EventKey::ClickButton, {{"place", "quest"}}).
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

// Values by their names, in this order. Not all who count can read the last two kinds.
using EventValue = std::variant<std::string, int, float, bool, std::pair<int, float>>;
using EventParameters = std::vector<std::pair<std::string, EventValue>>;

struct IAnalyticsManager {
  virtual ~IAnalyticsManager() = default;
  // An event that is only a name has one empty text without a name.
  virtual void Event(std::string_view key, const EventParameters& parameters) = 0;
  virtual void Error(std::string_view /*condition*/, std::string_view /*where*/) {}
  virtual void ReportRevenue(const StorePurchase&) {}
};

// A game that is only being tried tells nobody anything. Who fails to count stops neither the others nor the game.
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
