// The first parcel: where it lies, and how it is opened.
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
  step.Filter = {step.ElementHighlight};
  return !step.ElementHighlight.empty();
}

const Lesson kParcels{"Lootbox",
                      {
                          {.Name = "OpenShop",
                           .Window = "Home",
                           .ElementHighlight = "LootboxButton",
                           .Filter = {"LootboxButton"},
                           .Event = {"Window.InApp.Open"},
                           .Prepare = OpenShop},
                          {.Name = "OpenLootboxInfo", .Event = {"Window.LootboxInfo.Open"}, .Prepare = OpenLootboxInfo},
                          {.Name = "OpenLootbox",
                           .ElementHighlight = "OpenLootboxButton",
                           .Filter = {"OpenLootboxButton"},
                           .Event = {"game.lootboxopen"}},
                      }};
}  // namespace
