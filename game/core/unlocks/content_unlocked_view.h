#pragma once
#include "engine/element/element.h"

struct ContentUnlockedView : View {
  Image icon{this, "icon"};
  Text unlockedText{this, "unlockedText"};
  Text story{this, "story"};
  Button close{this, "close"};
};
