// The buttons and counters around the board.
#pragma once
#include "engine/element/list.h"

struct FastBuyView : View {
  using View::View;
  Button buy{this, "buy"};  // the unit that earns most for its price
  Text price{this, "price"};
  Text level{this, "level"};
};

struct HomeView : View {
  Text incomePerSecond{this, "incomePerSecond"};
  Text coins{this, "coins"};
  Slider locationProgress{this, "locationProgress"};
  FastBuyView fastBuy{this, "fastBuy"};
  Button unitShop{this, "unitShop"};
  Image trashBin{this, "trashBin"};  // units are dropped there
};
