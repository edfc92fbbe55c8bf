#pragma once
#include "engine/element/list.h"

struct PrizeView : View {
  Image picture{this, "picture"};
  Text amount{this, "amount"};
};
struct CongratulationView : View {
  List<PrizeView> prizes{this, "prizes"};
  Button close{this, "close"};
};
