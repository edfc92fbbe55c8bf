#pragma once
#include "engine/element/element.h"
#include "game/streak/streak.h"

class LocalizationProvider;

struct StreakDayView : View {
  Text name{this, "name"};
  Image status{this, "status"};  // a flag
  Toggle today{this, "today"};   // its lantern; on: it burns
};
// The week on a line.
struct StreakWeekView : View {
  using View::View;
  List<StreakDayView> days{this, "days"};
  void Show(const StreakInfoValue& streak, const LocalizationProvider& texts);
};

struct StreakView : View {
  Button close{this, "close"};
  Text before{this, "before"}, days{this, "days"};  // active: today has just been added to as many
  Number counts{this, "counts"};                    // ... and makes room for the new number
  StreakWeekView week{this, "week"};
  Text requirement{this, "requirement"};  // for today to count
  Text left{this, "left"};                // until it is over
  Text bonus{this, "bonus"}, income{this, "income"}, status{this, "status"}, hard{this, "hard"}, freeze{this, "freeze"};
};
struct StreakPanelView : View {  // in the logbook
  Button open{this, "open"};
  Text days{this, "days"}, bonus{this, "bonus"}, left{this, "left"};
  StreakWeekView week{this, "week"};
  Button login{this, "login"};  // for whom nobody counts days
};
struct StreakSaveView : View {
  Text days{this, "days"}, price{this, "price"};
  Button buy{this, "buy"}, close{this, "close"};
  Toggle warning{this, "warning"};  // on: asks whether the player is sure
  Button accept{this, "ok"}, cancel{this, "cancel"};
};
