// The lesson about the first coach on the platform.
#include "game/cards/cards.h"
#include "game/core/lessons/lessons.h"

namespace {
CardEntity* OnTheCrate(Scope& game) { return game.Get<CardContext>().Owner<cards::Selected>(); }

bool SelectCoach(Scope& game, StepVo& step) {
  const int id = game.Get<CardService>().GetTutorialCoachId();
  if (id == -1 || OnTheCrate(game)) return false;
  const std::string coach = std::to_string(id);
  step.ElementHighlight = "SelectCoach" + coach;
  step.Event.Key = "game.selectcoach" + coach;
  return true;
}

// Ends the coach's rest, so that the player can start the shift. Skipped when the coach works already, as most do.
bool ActivateCoach(Scope& game, StepVo& step) {
  CardEntity* coach = OnTheCrate(game);
  if (!coach) return false;
  step.Event.Key = "game.activatecoach" + std::to_string(coach->Get<Id>());
  if (ActivityOf(coach) == ECardActivity::Cooldown) coach->Replace<Timer>(1);
  return ActivityOf(coach) != ECardActivity::Active;
}

const Lesson kCoach{
    "Coach",
    {
        {.Name = "OpenCoachSelection",
         .Window = "Home",
         .ElementHighlight = "CoachPlatform",
         .Event = {"Window.CoachSelection.Open"},
         .Prepare = [](Scope& game, StepVo&) { return !OnTheCrate(game); }},
        {.Name = "SelectCoach", .Window = "CoachSelection", .Prepare = SelectCoach},
        {.Name = "Close",
         .Window = "CoachSelection",
         .ElementHighlight = "CloseCoachSelection",
         .Event = {"Window.CoachSelection.Close"}},
        {.Name = "ActivateCoach", .Window = "Home", .ElementHighlight = "ActivateCoach", .Prepare = ActivateCoach},
    }};
}  // namespace
