#pragma once
#include "engine/element/element.h"

// A way to more tailwind. While it has to rest, it says for how long.
struct BoostWayView : View {
  using View::View;
  Button button{this, "button"};  // what it adds
  Text rests{this, "rests"};
};

struct SpeedBoostView : View {
  Button close{this, "close"};
  Slider timeLeft{this, "timeLeft"};  // of the most that there can be
  Text timer{this, "timer"};
  BoostWayView free{this, "free"}, film{this, "film"}, offer{this, "offer"};  // offer: the film's, without the film
  Button zirnButton{this, "zirnButton"};
  Text price{this, "price"};

  View helpers{this, "helpers"};  // who merge for a while
  Button mergeButton{&helpers, "mergeButton"};
  Text mergePrice{&helpers, "mergePrice"}, mergeTimer{&helpers, "mergeTimer"};
  Slider mergeLeft{&helpers, "mergeLeft"};
  Button forGood{this, "forGood"};  // the same ones, who stay
};
