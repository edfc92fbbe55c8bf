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
  Text days{this, "days"};
  StreakWeekView week{this, "week"};
  Text left{this, "left"};  // until today is over
  Text bonus{this, "bonus"}, income{this, "income"}, status{this, "status"}, hard{this, "hard"}, freeze{this, "freeze"};
};
struct StreakSaveView : View {
  Text days{this, "days"}, price{this, "price"};
  Button buy{this, "buy"}, close{this, "close"};
  Toggle warning{this, "warning"};  // on: asks whether the player is sure
  Button accept{this, "ok"}, cancel{this, "cancel"};
};
