// Requests that have to succeed before the game begins. Features listen to the signal of the reply; the loading only
// waits for its success.
//
//   LoadWith<GetOffersAndBonuses>(project);                               // where the feature joins
//   LoadWith<GetStreakInfo>(project, EMessageListenerType::Authorized);   // only for players who are signed in
#pragma once
#include "game/core/net/web_sockets.h"

enum class EMessageListenerType { Default = 0, Authorized = 1 };

struct IMessageListener {
  explicit IMessageListener(EMessageListenerType type) : type(type) {}
  virtual ~IMessageListener() = default;
  virtual Listening SendRequest(WebSockets& server, std::function<void(bool success)> done) const = 0;
  const EMessageListenerType type;
};

template <class R>
struct MessageListener : IMessageListener {
  using IMessageListener::IMessageListener;
  Listening SendRequest(WebSockets& server, std::function<void(bool)> done) const override {
    return server.Send(R{}, [done = std::move(done)](const Replied<R>& reply) { done(reply.IsSuccess()); });
  }
};

template <class R>
void LoadWith(Scope& project, EMessageListenerType type = EMessageListenerType::Default) {
  project.Bind(std::make_unique<MessageListener<R>>(type)).template As<IMessageListener>();
}
