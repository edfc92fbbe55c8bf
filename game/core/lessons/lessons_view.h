// The finger over all screens that a lesson or a hint needs, and the sheet with a text to read.
#pragma once
#include "engine/element/element.h"

struct TutorialFingerView : View {
  Image finger{this, "finger"};  // taps on an element, or wanders from it to another
  Image ring{this, "ring"};      // the place that stays light
  Text message{this, "message"};
};

struct TutorialGitView : View {
  Button close{this, "close"};
  Text message{this, "message"};
};
