// The player leaves the game for something else, and comes back.
#pragma once

// Fired with true as soon as the game is out of sight, and with false when the player is back and the server has told
// the time anew. Each session also begins with a false.
struct SignalApplicationPause {
  bool IsPause = false;
};
struct SignalAppFocus {
  bool IsFocus = false;
};
struct SignalApplicationQuit {};
