// Asks the server for the next period when a day, a week or a membership is over: as soon as there is a connection, and
// then once a minute until EndsAt is called with the next end.
//
//   AskAtEnd week_{[this] { server_.Send(GetTournamentLeaderboardStats{}); }};
//   week_.EndsAt(answer.UpdateAt);                                              // 0: no end is known
#pragma once
#include "game/core/net/web_sockets.h"
#include "game/core/time/time_provider.h"

class AskAtEnd {
 public:
  explicit AskAtEnd(std::function<void()> ask) {
    tick_ = time_.NetworkTimeMM.OnChange([this, ask = std::move(ask)](std::int64_t now) {
      if (!ask_ms_ || now <= ask_ms_ || !server_.CheckConnection()) return;
      ask_ms_ = time_.WhenToAsk(ask_ms_);
      ask();
    });
  }
  void EndsAt(std::int64_t unix_ms) { ask_ms_ = unix_ms ? time_.WhenToAsk(unix_ms) : 0; }

 private:
  TimeProvider& time_ = use;
  const WebSockets& server_ = use;
  std::int64_t ask_ms_ = 0;
  Listening tick_;
};
