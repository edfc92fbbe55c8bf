// A toast: a line of text that is shown for a moment over any screen.
#pragma once
#include <string>
#include <vector>

#include "engine/record/format.h"

struct SignalGameplayNotification {
  std::string Message;                 // its key in assets/texts
  std::vector<FormatValue> Arguments;  // for {0}, {1} and so on in the text
};
