#include "game/core/analytics/analytics.h"
#include "game/core/app/feature.h"

namespace {
const Feature kAnalytics{"analytics", [](Scope& project) { project.Bind<AnalyticsWrapper>(); }, nullptr, -90};
}
