// The player leaves the game for something else, and comes back.
#pragma once

// Told as soon as the game is out of sight. It is false when the player is back and the server has told the time anew, and
// once when a session begins.
struct SignalApplicationPause {
  bool IsPause = false;
};
struct SignalAppFocus {
  bool IsFocus = false;
};
struct SignalApplicationQuit {};
