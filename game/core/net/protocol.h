// How a feature talks to the server. Each request is a record in the feature's own header:
//
//   struct GetUserInfo {
//     static constexpr Route kRoute{"brindlow", "wrapper_getUserInfo"};
//     using Reply = UserInfoValue;
//     std::string userId;                      // the parameters; ids of player and device are filled in
//     int appId = 0;
//   };
//   using SignalUserInfo = Replied<GetUserInfo>;
//
//   REQUEST(GetUserInfo, userId, appId)        // in its .cpp, in place of a RECORD; that of the reply stands beside it
//
//   server_.Send(GetUserInfo{});               // anywhere; fires SignalUserInfo with the reply
//   asked_ += server_.Send(BuyLootbox{.lootboxId = 3}, [this](const Replied<BuyLootbox>& reply) { ... });
//
// A reply can also fire a second signal. The record says which, and how to make it from the reply:
//
//   static SignalBuyProduct Tells(const auto& reply) { return {"shop", reply.Value.Price}; }
//
// A request always ends. If it is lost or not answered in time, it ends as a failed reply, never inside the call.
//
// A request that costs money carries a `Receipt receipt`. The server does it only once, however often it is asked. So
// it is sent again after a lost line, and also when the line is so slow that it has to be opened anew.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/record/json.h"
#include "engine/signal/signal_bus.h"
#include "game/core/net/error_code.h"

// What happens with a reply, beside the completion that the sender may have passed.
enum class ReplyStyle : std::uint8_t {
  Always,     // its signal is fired, whatever the status
  OnSuccess,  // only when it is a success
  OrError,    // a failure is told as SignalWebsocketsError, which the player sees
  OrNotice,   // the player reads the route's notice when the server refuses; any other failure is an error as above
  Silent,
};

struct Route {
  std::string_view agent, method;
  ReplyStyle style = ReplyStyle::Always;
  std::string_view notice = {};  // a key of assets/texts
  std::string Key() const { return std::string(agent) + "_" + std::string(method); }
};

// Names a purchase. The server keeps it until a save names it too, which shows that the goods have arrived.
struct Receipt {
  std::string Id;
  std::string Place;  // where it was bought: the text of a HardPlace
  std::string Goods;  // what the game needs to know to hand over the goods; empty when the server keeps them
};

struct Nothing {};  // a reply without a value: only its status counts

template <class R>
struct Replied {
  ErrorCode Status = ErrorCode::Success;
  typename R::Reply Value{};
  bool IsSuccess() const { return Status == ErrorCode::Success; }
};

// Hears successful replies to this request, whichever feature has sent it. `hear` takes the value or nothing.
//
//   listens_ += OnSuccess<SignalUserInfo>(signals_, [this](const UserInfoValue& user) { ... });
template <class Reply, class F>
Listening OnSuccess(SignalBus& signals, F hear) {
  return signals.On<Reply>([hear = std::move(hear)](const Reply& reply) mutable {
    if (!reply.IsSuccess()) return;
    if constexpr (requires { hear(reply.Value); }) {
      hear(reply.Value);
    } else {
      hear();
    }
  });
}

struct SignalWebsocketsError {
  ::ErrorCode ErrorCode = ErrorCode::UnknownError;
};

// The replies that this game knows, by their routes. REQUEST adds one, and needs engine/record/describe.h.
struct ReplyRow {
  Route route;
  // Reads the value, fires the reply's signal, and passes the reply to `done` as a const Replied<R>*.
  void (*tell)(SignalBus&, const Route&, ErrorCode, const Json& value, const std::function<void(const void*)>& done);
  SignalType signal;
};
std::vector<ReplyRow>& ReplyRows();
template <class R>
struct RequestOf {
  static const ReplyRow& Row();  // undefined when no .cpp has a REQUEST(R)
};

// The status of a value: a bare `false` is a failure, a missing status a success.
ErrorCode StatusOf(const Json& value);

// Tells the player of a failed request, as the route's style says. `answered`: false when the server didn't answer.
void TellFailure(SignalBus& signals, const Route& route, ErrorCode status, bool answered);

template <class R>
void TellReply(SignalBus& signals, const Route& route, ErrorCode status, const Json& value,
               const std::function<void(const void*)>& done) {
  Replied<R> reply{status};
  if (value) ReadValue(value, reply.Value);
  if (route.style == ReplyStyle::Always || (route.style != ReplyStyle::Silent && reply.IsSuccess())) {
    signals.Fire(reply);
    if constexpr (requires { R::Tells(reply); }) signals.Fire(R::Tells(reply));
  }
  if (!reply.IsSuccess()) TellFailure(signals, route, status, static_cast<bool>(value));
  if (done) done(&reply);
}

#define REQUEST(R, ...)                                                              \
  RECORD(R, __VA_ARGS__)                                                             \
  template <>                                                                        \
  const ReplyRow& RequestOf<R>::Row() {                                              \
    static const ReplyRow row{R::kRoute, &TellReply<R>, SignalTypeOf<Replied<R>>()}; \
    return row;                                                                      \
  }                                                                                  \
  [[maybe_unused]] static const bool REQUEST_AT_LINE(__LINE__) = (ReplyRows().push_back(RequestOf<R>::Row()), true);
#define REQUEST_AT_LINE(line) REQUEST_JOIN(kReplyRow, line)
#define REQUEST_JOIN(a, b) a##b
