// The lesson about the first parcel: where it is, and how it is opened.
#include "game/core/lessons/lessons.h"

#include "game/lootboxes/lootboxes.h"

namespace {
std::string Free(Scope& game) {
  const LootboxSettingsVo& free = game.Get<LootboxSettingsDatabase>().GetByType(ELootboxType::FreeLootbox);
  const LootboxEntity* box = game.Get<LootboxContext>().Find<Id>(free.Id);
  return box && !box->Has<Cooldown>() ? "OpenLootbox" + std::to_string(free.Id) + "Info" : "";
}
bool OpenShop(Scope& game, StepVo&) { return !Free(game).empty(); }
bool OpenLootboxInfo(Scope& game, StepVo& step) {
  step.ElementHighlight = Free(game);
  return !step.ElementHighlight.empty();
}

const Lesson kParcels{
    "Lootbox",
    {
        {.Name = "OpenShop",
         .Window = "Home",
         .ElementHighlight = "LootboxButton",
         .Event = {"Window.InApp.Open"},
         .Prepare = OpenShop},
        {.Name = "OpenLootboxInfo", .Event = {"Window.LootboxInfo.Open"}, .Prepare = OpenLootboxInfo},
        {.Name = "OpenLootbox", .ElementHighlight = "OpenLootboxButton", .Event = {"game.lootboxopen"}},
    }};
}  // namespace
