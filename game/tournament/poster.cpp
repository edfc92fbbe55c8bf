#include "game/core/app/feature.h"
#include "game/events/events.h"

struct RegattaPosterView : EventsItemView {};

namespace {
// Closed until there are regattas: their window opens it.
class RegattaPoster : public EventPoster<RegattaPosterView> {
 public:
  RegattaPoster()
      : EventPoster(EEventElementType::Tournament, {.Content = EGameContentType::Tournament,
                                                    .Button = "TournamentButton",
                                                    .Picture = "event_regatta",
                                                    .Closed = "Ui.Events.TournamentDescription.Closed",
                                                    .Window = "TournamentWindow",
                                                    .Click = "tournament"}) {}
  void OnScopeStart() { Say({EEventStyleButton::OpenState, "Ui.Events.TournamentDescription.Open"}); }
};

const Feature kPoster{"regatta poster", nullptr, [](Scope& game) { BindPanel<RegattaPoster>(game).Order(-10); }};
}  // namespace
