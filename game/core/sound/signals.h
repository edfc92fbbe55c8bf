// Plays a sound, unless the player has switched sounds off.
#pragma once
#include <string>

struct SignalPlaySound {
  std::string Name;  // of its file in assets/sounds, without ".wav"
};
