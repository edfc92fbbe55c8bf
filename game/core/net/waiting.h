// While the player waits for an answer of the server, nothing can be touched. WebSockets::Ask fires both signals.
#pragma once
#include <string>

struct SignalOpenWaiting {
  std::string Question;
};
struct SignalCloseWaiting {  // the question has its answer; the window closes with the last one
  std::string Question;
};
struct SignalWaitingWindowClosed {};
