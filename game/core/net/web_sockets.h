// The one line to the game server.
#pragma once
#include <cstdlib>
#include <map>

#include "engine/device/device_id.h"
#include "engine/net/web_socket.h"
#include "engine/random.h"
#include "engine/record/table.h"
#include "engine/scope/scope.h"
#include "engine/time/timers.h"
#include "game/core/net/protocol.h"
#include "game/core/net/waiting.h"

enum class ELaunchType { Production = 0, Develop = 1, Test = 2 };

struct DomainSettings {
  std::string prodDomain, developDomain, testDomain;
  const std::string& GetDomain(ELaunchType stage) const;
};
// Where the server lives, for each stage.
struct ConnectionSettingsVo {
  int appId = 1;
  ELaunchType launchType = ELaunchType::Production;
  DomainSettings mainDomainSettings, storageDomainSettings, statusServerDomainSettings;
};

struct SignalConnectionOpened {
  bool IsOpen = false;  // false: it was closed, or did not come about
};
// Whenever the line is there, or there again.
template <class F>
Listening OnConnected(SignalBus& signals, F act) {
  return signals.On<SignalConnectionOpened>([act = std::move(act)](const SignalConnectionOpened& line) {
    if (line.IsOpen) act();
  });
}

// What was paid for has no answer yet: the player hears of it, then the line is opened anew and the same is asked again.
struct SignalSlowLine {
  bool GivenUp = false;  // there was none on the new line, either: nobody knows how it ended until the game begins anew
};

// Somebody is about to sign in or out: what was played until now still belongs to who was here. A request that does it says
// so with `static constexpr bool kChangesPlayer = true`.
struct SignalPlayerChanges {};

class WebSockets {
 public:
  static constexpr double kPatience = 15;  // seconds: then a request, or an attempt to connect, has failed

  int AppId() const;
  ELaunchType LaunchType() const { return stage_; }
  // The player's id on the server; empty until it has named one.
  const std::string& UserId() const { return user_id_; }
  void SetUserId(std::string id) { user_id_ = std::move(id); }
  std::string StatusAddress() const;
  // Of an image that the server names by its path.
  std::string StorageAddress(std::string_view path) const;

  // Returns at once. Its end is SignalConnectionOpened.
  void Connect();
  void Disconnect();
  // Goes on with the development server, for the rest of the run.
  void ConnectToStage();
  bool IsConnecting() const { return attempt_.has_value(); }
  bool CheckConnection() const { return socket_ && socket_->IsOpen(); }
  // Whether the end of any request is still open.
  bool IsWaiting() const;

  template <class R>
  void Send(R request) {
    Fill(request);
    Post(RequestOf<R>::Row(), ToJson(request), IsMadeOnce(request), {});
  }
  // `done` is called once, whatever becomes of the request, unless the Listening has ended by then.
  template <class R, class F>
  Listening Send(R request, F done) {
    return Send(std::move(request), std::move(done), {});
  }
  // The same, and the player waits: nothing can be touched until this answer is there.
  template <class R, class F>
  Listening Ask(R request, F done) {
    std::string question = NewId();
    signals_.Fire(SignalOpenWaiting{question});
    return Send(std::move(request), std::move(done), std::move(question));
  }
  template <class R>
  void Ask(R request) {
    (void)Ask(std::move(request), [](const Replied<R>&) {});
  }
  // An id that no other request has, of any player.
  std::string NewId();

  // Takes what has come, and ends what has waited too long. Part of every frame.
  void Run();
  void OnScopeEnd();

 private:
  template <class R, class F>
  Listening Send(R request, F done, std::string question) {
    Fill(request);
    return Post(RequestOf<R>::Row(), ToJson(request), IsMadeOnce(request), std::move(question),
                [done = std::move(done)](const void* reply) mutable { done(*static_cast<const Replied<R>*>(reply)); });
  }
  template <class R>
  static bool IsMadeOnce(const R& request) {
    if constexpr (requires { request.receipt; }) return !request.receipt.Id.empty();
    return false;
  }

  struct Pending {
    const ReplyRow* row;
    std::optional<double> sent;  // the first frame after it was: what was slept before doesn't count
    bool over = false;           // has failed already: a late answer is told to all, but not to the sender
    std::function<void(const void*)> done;
    // The frame, for when the line is back. Empty: the question is lost with the line, or when it takes too long.
    std::string again;
    bool waits = false;  // for the line
    int late = 0;        // how often it took too long
  };
  template <class R>
  void Fill(R& request) {
    if constexpr (requires { R::kChangesPlayer; }) signals_.Fire(SignalPlayerChanges{});
    const auto fill = [](auto& member, const auto& value) {
      if (member == std::decay_t<decltype(member)>{}) member = value;
    };
    if constexpr (requires { request.userId; }) fill(request.userId, user_id_);
    if constexpr (requires { request.appId; }) fill(request.appId, AppId());
    if constexpr (requires { request.referralId; }) fill(request.referralId, user_id_);
    if constexpr (requires { request.deviceId; }) fill(request.deviceId, device_.UDI());
    if constexpr (requires { request.providerId; }) fill(request.providerId, device_.UDI());
  }
  static constexpr double kNow = -1;
  void Post(const ReplyRow& row, std::string params, bool made_once, std::function<void(const void*)> done);
  // For whoever waits for the answer. `question`: names what the player waits for, or is empty.
  Listening Post(const ReplyRow& row, std::string params, bool made_once, std::string question,
                 std::function<void(const void*)> done);
  void Take(const WebSocket::Event& event);
  void TakeFrame(const Json& frame);
  void LookForLate(double now);
  void Lose(const std::string& id);
  void Fail(const std::string& id);
  void Closed();

  Sockets& sockets_ = use;
  UniqueDeviceIdentifierWrapper& device_ = use;
  const Clock& clock_ = use;
  const Table<ConnectionSettingsVo>& settings_ = use;
  SignalBus& signals_ = use;
  Random ids_;  // its own: what the game draws by chance does not depend on the server
  std::unique_ptr<WebSocket> socket_;
  ELaunchType stage_ = settings_->launchType;
  std::optional<double> attempt_;  // when the present one to connect began; kNow until the next frame
  std::string user_id_;
  std::map<std::string, Pending> pending_;  // by the id that the server echoes
  static constexpr std::size_t kRemembered = 200;
  std::vector<std::string> answered_;                           // the last ids: a second answer counts for nothing
  bool log_frames_ = std::getenv("VELMORA_FRAMES") != nullptr;  // for makers: secrets are masked
  std::vector<std::string> lost_;                               // ids, to lose in the next frame
};
