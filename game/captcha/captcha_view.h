#pragma once
#include "engine/element/element.h"

// A piece is missing in a picture; the player slides it to its place.
struct CaptchaView : View {
  Image picture{this, "picture"}, piece{this, "piece"};
  Slider slider{this, "slider"};
  Toggle loading{this, "loading"};
  Button close{this, "close"}, confirm{this, "confirm"}, another{this, "another"}, info{this, "info"};
};
