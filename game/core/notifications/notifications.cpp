#include "game/core/notifications/notifications.h"

#include "engine/record/describe.h"
#include "engine/scope/scope.h"
#include "game/core/app/feature.h"

RECORD(NotificationDelaySettingsVo, Type, Seconds)
RECORD(NotificationSettingsVo, Delays)
TABLE(NotificationSettingsVo, "NotificationSettingsDatabase")

namespace {
const Feature kNotifications{"notifications", [](Scope& project) { project.Bind<Table<NotificationSettingsVo>>(); }};
}  // namespace
