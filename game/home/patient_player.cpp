#include "game/home/home.h"

#include "engine/element/plain_front_end.h"
#include "game/core/lessons/lessons.h"
#include "game/core/windows/window.h"
#include "game/home/hints.h"

namespace {
FingerMove Wanted(Scope& game) {
  const auto open = game.Get<WindowsController>().Windows();
  if (open.empty()) return {};
  const TutorialService& lessons = game.Get<TutorialService>();
  if (const StepVo* step = lessons.Shown()) {
    const std::string& shown = step->Filter.empty() ? step->ElementHighlight : step->Filter[0];
    return {shown, step->DragTo};
  }
  if (lessons.IsIn(open[0]->Name())) return {};  // waits for the next step of the lesson
  const bool fights = open[0]->Name() == "BossFight";
  if (open[0]->Name() != "Home" && !fights) {  // closes any other window
    for (const char* way_out :
         {"LevelLocationConfirmView.next", "close", "closeButton", "ok", "claimButton", "repeatButton", "goOn",
          "continueButton", "anywhere", "freeButton", "leave", "cancel", "Home"}) {
      const Element* button = FindInSight(game.Get<ElementTree>(), way_out);
      if (button && button->IsOpen()) return {way_out, ""};
    }
    return {};
  }

  for (const ItemEntity* box : game.Get<ItemService>().HangarBoxes()) {
    if (!fights && !box->Has<Opening>()) return {"DragHangar" + box->Get<HangarUid>().ToString(), ""};
  }
  const HelperFingerDataVo hint = game.Get<HelperFingerInfo>().GetHelpersFinger();
  if (hint.Type == HelpersFingerType::Trashbin) return {hint.From, "trashBin"};
  // A tap on the unit's slot calls the unit back from the runway.
  if (hint.Type == HelpersFingerType::Return) return {hint.From + ".item", ""};
  return {hint.From, hint.To};
}
}  // namespace

// No move while the element can't be touched: an animation runs, or a window is opening.
FingerMove NextPatientMove(Scope& game) {
  const FingerMove move = Wanted(game);
  const auto& tree = game.Get<ElementTree>();
  const Element* element = move.from.empty() ? nullptr : FindInSight(tree, move.from);
  return element && element->IsOpen() && tree.Lets(*element) ? move : FingerMove{};
}
