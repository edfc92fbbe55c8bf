#include "game/core/profile/holder.h"

#include "engine/record/describe.h"
#include "game/core/app/feature.h"
#include "game/core/common/contexts.h"

RECORD(PermanentSkill, skillId, skillLevel)

namespace {
const Feature kHolder{"holder", [](Scope& project) { BindContext<HolderContext>(project); }, nullptr, -90};
}  // namespace
