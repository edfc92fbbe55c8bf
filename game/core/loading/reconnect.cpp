// What happens when the line to the server is lost, or an answer was no, while somebody plays.
#include "game/core/app/feature.h"
#include "game/core/common/settings.h"
#include "game/core/economy/requests.h"
#include "game/core/loading/reconnect_view.h"
#include "game/core/loading/scene_loading.h"
#include "game/core/net/web_sockets.h"
#include "game/core/profile/profile.h"
#include "game/core/profile/requests.h"
#include "game/core/time/requests.h"
#include "game/core/windows/toast.h"
#include "game/core/windows/ui_controller.h"

namespace {
// Covers the game while there is no line, and tries to get it back. In the end the game begins anew.
class ReconnectController : public UiController<ReconnectView> {
 public:
  void OnScopeStart() {
    line_ = signals_.On<SignalConnectionOpened>(
        [this](const SignalConnectionOpened& line) { line.IsOpen ? Found() : Lost(); });
    slow_ = signals_.On<SignalSlowLine>([this](const SignalSlowLine& line) {
      if (line.GivenUp) return loading_.Restart();  // the server names then what has been paid
      signals_.Fire(SignalGameplayNotification{"Error.SlowLine", {}});
    });
  }
  // Something else may have been in front when the line came back.
  void OnHasFocus(bool focus) override {
    if (focus && !lost_) close_ = timers_.NextFrame([this] { Close(); });
  }

 private:
  void Lost() {
    if (std::exchange(lost_, true)) return;  // it is lost already: only an attempt to connect has failed
    attempts_ = 0;
    if (!IsActive()) OpenWindow(signals_, "Reconnect");
    next_ = timers_.Every(std::max(settings_->KeepAliveFrequency, 1), [this] { Try(); });
  }
  void Try() {
    if (++attempts_ <= settings_->KeepAliveAttemptsAmount) {
      if (!server_.IsConnecting()) server_.Connect();  // a slow line needs longer than we wait
      return;
    }
    next_ = {};
    loading_.Restart();
  }
  // Time went on meanwhile, and so may the balances have: an answer that was lost had its price.
  void Found() {
    if (!std::exchange(lost_, false)) return;
    next_ = {};
    Close();
    server_.Send(GetServerTime{});
    server_.Send(GetUserInfo{});  // science
    if (profile_.Has<Authorized>()) server_.Send(GetMyBalancesWithRounding{});
  }
  void Close() {
    if (InFocus() && !lost_) BackWindow(signals_);
  }

  SignalBus& signals_ = use;
  Timers& timers_ = use;
  WebSockets& server_ = use;
  SceneLoadingService& loading_ = use;
  PlayerProfileContext& profile_ = use;
  const Table<GameSettingVo>& settings_ = use;
  bool lost_ = false;
  int attempts_ = 0;
  Listening line_, slow_, next_, close_;
};

// A request that the server refused and whose sender says nothing of it.
class WebsocketsErrorHandler {
 public:
  void OnScopeStart() {
    errors_ = signals_.On<SignalWebsocketsError>([this](const SignalWebsocketsError& error) {
      signals_.Fire(SignalGameplayNotification{"Error.WithCode", {static_cast<int>(error.ErrorCode)}});
    });
  }

 private:
  SignalBus& signals_ = use;
  Listening errors_;
};

const Feature kKeepAlive{"keep alive", nullptr, [](Scope& game) {
                           BindScreen<ReconnectController>(game);
                           game.Bind<WebsocketsErrorHandler>();
                         }};
}  // namespace
