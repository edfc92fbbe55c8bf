#pragma once
#include "engine/element/list.h"

struct PrizeView : View {
  Image picture{this, "picture"};
  Text amount{this, "amount"};
  Text name{this, "name"};
  Text level{this, "level"};  // of a card
  Slider experience{this, "experience"};
};
struct CongratulationView : View {
  List<PrizeView> prizes{this, "prizes"};
  Text use{this, "use"};  // what the only prize is good for
  Button close{this, "close"};
};
