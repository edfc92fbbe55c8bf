// Tells whoever counts how the game is played: analytics_.Event(EventKey::ClickButton, {{"place", "quest"}}).
#pragma once
#include <map>
#include <string>

#include "engine/device/services.h"
#include "engine/record/table.h"
#include "engine/scope/scope.h"
#include "game/core/analytics/event_key.h"
#include "game/core/common/settings.h"

// Values by their names; an empty one stands for none.
using EventParameters = std::map<std::string, std::string>;

struct IAnalyticsManager {
  virtual ~IAnalyticsManager() = default;
  virtual void Event(std::string_view key, const EventParameters& parameters) = 0;
  virtual void Error(std::string_view /*condition*/, std::string_view /*where*/) {}
  virtual void ReportRevenue(const StorePurchase&) {}
};

// A game that is only being tried tells nobody anything.
class AnalyticsWrapper {
 public:
  void Event(std::string_view key, const EventParameters& parameters = {}) const {
    Tell([&](IAnalyticsManager& sink) { sink.Event(key, parameters); });
  }
  // With a number that has no name.
  void Event(std::string_view key, float value) const { Event(key, {{"", ToJson(value)}}); }
  void Error(std::string_view condition, std::string_view where) const {
    Tell([&](IAnalyticsManager& sink) { sink.Error(condition, where); });
  }
  void ReportRevenue(const StorePurchase& purchase) const {
    Tell([&](IAnalyticsManager& sink) { sink.ReportRevenue(purchase); });
  }

 private:
  template <class F>
  void Tell(F act) const {
    if (build_->IsStaging) return;
    for (IAnalyticsManager* sink : sinks_) act(*sink);
  }
  const Table<BuildSettingVo>& build_ = use;
  std::vector<IAnalyticsManager*> sinks_ = use;
};
