// The lesson that leads to the regatta, and back to the board to merge.
#include "game/core/lessons/lessons.h"
#include "game/tournament/tournament.h"

namespace {
bool IsToJoin(Scope& game, StepVo&) {
  const auto& regatta = game.Get<GroupTournamentContext>();
  return !regatta.Has<tournament::Registered>() && !regatta.Has<tournament::Elsewhere>();
}

const Lesson kRegatta{"Tournament",
                      {
                          {.Name = "OpenTournament",
                           .Window = "Home",
                           .ElementHighlight = "Tournament",
                           .Event = {"Window.Tournament.Open"},
                           .Prepare = IsToJoin},
                          {.Name = "Merge",
                           .Window = "Tournament",
                           .ElementHighlight = "RegattaMerge",
                           .Event = {"game.hudtab.open.Home"},
                           .Prepare = IsToJoin},
                      }};
}  // namespace
