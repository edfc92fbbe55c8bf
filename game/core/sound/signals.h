// Whoever has something to sound says so; who plays it, and whether the player wants to hear it, is for others.
#pragma once
#include <string>

struct SignalPlaySound {
  std::string Name;  // of SoundsDatabase
};
