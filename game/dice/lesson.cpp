// Where Moth's barrel stands. What to do there he says himself.
#include "game/core/lessons/lessons.h"

#include "game/board/board.h"

namespace {
// The one that would be missed least.
bool Stake(Scope& game, StepVo& step) {
  const ItemEntity* least = nullptr;
  for (const ItemEntity* unit : game.Get<ItemService>().Units()) {
    if (!unit->Has<WorkingItem>() && (!least || unit->Get<ItemLevel>() < least->Get<ItemLevel>())) least = unit;
  }
  if (!least) return false;
  const HangarEntity& barrel = *game.Get<HangarsService>().OfType(EHangarType::Gamble).front();
  step.ElementHighlight = "DragHangar" + least->Get<HangarUid>().ToString();
  step.DragTo = "SelectHangar" + barrel.Get<HangarUid>().ToString();
  step.Filter = {step.ElementHighlight, step.DragTo};
  return true;
}

const Lesson kDice{"Dice",
                   {{.Name = "Stake", .Window = "Home", .Event = {"Window.UnitGamble.Open"}, .Prepare = Stake}}};
}  // namespace
