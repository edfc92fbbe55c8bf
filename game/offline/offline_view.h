#pragma once
#include "engine/element/list.h"

// One of those who flew while the player slept.
struct NightRunnerView : View {
  Image unit{this, "unit"};
};

// What the night has brought. Each of its buttons takes it.
struct OfflineEarningsView : View {
  Text away{this, "away"};  // how long the player was
  Text earnedCount{this, "earnedCount"};
  Text multiplyText{this, "multiplyText"};  // what absence pays; hidden while it is as much as presence
  Text full{this, "full"};                  // after so long the shift was over; hidden when it wasn't
  List<NightRunnerView> runners{this, "runners"};
  Button freeButton{this, "freeButton"}, adButton{this, "adButton"}, zirnButton{this, "zirnButton"};
  Button freeByOfferButton{this, "freeByOfferButton"};
  Text price{this, "price"};  // of the zirnButton
};
