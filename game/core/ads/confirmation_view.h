#pragma once
#include "engine/element/element.h"

struct AdsConfirmationView : View {
  Button watch{this, "watch"}, cancel{this, "cancel"};
};
