#pragma once
#include "engine/element/element.h"

struct LoadScreenView : View {
  Slider progressSlider{this, "progressSlider"};
  Text loadingText{this, "loadingText"};
};
