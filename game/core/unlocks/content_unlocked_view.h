#pragma once
#include "engine/element/element.h"

struct ContentUnlockedView : View {
  Image icon{this, "icon"};
  Text unlockedText{this, "unlockedText"};
  Button close{this, "close"};
};
