#include "game/core/analytics/analytics.h"

#include "engine/log.h"

void AnalyticsWrapper::Event(std::string_view key) const { Event(key, {{"", ""}}); }
void AnalyticsWrapper::Event(std::string_view key, float value) const { Event(key, {{"", value}}); }
void AnalyticsWrapper::Event(std::string_view key, const EventParameters& parameters) const {
  Tell([&](IAnalyticsManager& sink) { sink.Event(key, parameters); });
}
void AnalyticsWrapper::Error(std::string_view condition, std::string_view where) const {
  Tell([&](IAnalyticsManager& sink) { sink.Error(condition, where); });
}
void AnalyticsWrapper::ReportRevenue(const StorePurchase& purchase) const {
  Tell([&](IAnalyticsManager& sink) { sink.ReportRevenue(purchase); });
}

void AnalyticsWrapper::Tell(const std::function<void(IAnalyticsManager&)>& act) const {
  if (build_->IsStaging) return;
  for (IAnalyticsManager* sink : sinks_) Guarded("Analytics", [&] { act(*sink); });
}
