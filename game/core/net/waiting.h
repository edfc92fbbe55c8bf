// Nothing can be touched while the player waits for an answer of the server. WebSockets::Ask says both.
#pragma once
#include <string>

struct SignalOpenWaiting {
  std::string Question;
};
struct SignalCloseWaiting {  // this question has its answer; the window goes with the last one
  std::string Question;
};
struct SignalWaitingWindowClosed {};
