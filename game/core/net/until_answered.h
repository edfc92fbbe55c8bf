// Asks the server for something that a feature can't do without: again every few seconds, until it has answered.
//
//   UntilAnswered claimed_;
//   claimed_.Ask(GetCompletedTasks{}, [this](const CompletedTasksValue& claimed) { ... });
//
// A new question replaces the one before.
#pragma once
#include "game/core/net/web_sockets.h"

class UntilAnswered {
 public:
  template <class R, class F = decltype([](const auto&) {})>
  void Ask(R request, F take = {}) {
    asked_ = server_.Send(request, [this, request, take](const Replied<R>& reply) {
      constexpr double kAgain = 5;  // seconds
      if (reply.IsSuccess()) return take(reply.Value);
      asked_ = timers_.After(kAgain, [this, request, take] { Ask(request, take); });
    });
  }

 private:
  WebSockets& server_ = use;
  Timers& timers_ = use;
  Listening asked_;
};
