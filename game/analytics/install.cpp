#include "game/analytics/analytics.h"
#include "game/app/feature.h"

namespace {
const Feature kAnalytics{"analytics", [](Scope& project) { project.Bind<AnalyticsWrapper>(); }, nullptr, -90};
}
