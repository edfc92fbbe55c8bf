// Events: a poster for each game that comes and goes. It belongs to the game (game/core/windows/panels.h), and its
// .qml paints what moves in it: Poster { Picture { ... } }
//
//   struct WheelPosterView : EventsItemView {};
//   class WheelPoster : public EventPoster<WheelPosterView> {
//    public:
//     WheelPoster() : EventPoster(EEventElementType::Spin, {.Content = EGameContentType::Spin, ...}) {}
//     void OnScopeStart() { ...  Say({EEventStyleButton::NotificationState, "Ui.Events.SpinDescription.Free"}); }
//   };
//   BindPanel<WheelPoster>(game).Order(-10);     // before those whose signals it hears
#pragma once
#include "engine/signal/signal_bus.h"
#include "game/core/time/countdown.h"
#include "game/core/unlocks/unlocks.h"
#include "game/core/windows/panels.h"
#include "game/hud/hud.h"

enum class EEventElementType { Spin = 0, Bingo = 1, Tournament = 2 };  // the order of the posters

struct EventsItemView : View {
  Button open{this, "open"};  // shows the poster's picture and its name
  Text state{this, "state"}, timer{this, "timer"};
  Number style{this, "style"};  // an EEventStyleButton
  Toggle lock{this, "lock"};
};

struct EventTypeVo {
  EGameContentType Content = EGameContentType::None;
  std::string Button;   // the tag by which lessons find the poster
  std::string Picture;  // the background of the poster
  std::string Closed;   // the key of the text until the game has opened, with the level for it
  std::string Window, Click;
};
struct EventNotice {  // what a poster says of a game that has opened
  EEventStyleButton Style = EEventStyleButton::OpenState;
  std::string State;       // the key of the text
  std::int64_t Until = 0;  // server seconds
};

class AnalyticsWrapper;
class LocalizationProvider;

// What all posters have in common: the lock, the text, the countdown, and the press that opens the window.
class EventSign {
 public:
  EventSign(EventsItemView& view, EventTypeVo event, std::function<void()> open);
  void Say(EventNotice notice);
  void OpenWindow() const;

 private:
  void Show();
  EventsItemView& view_;
  const EventTypeVo event_;
  EventNotice notice_;
  bool open_ = false;
  const Table<GameContentVo>& contents_ = use;
  const GameContentUnlockedService& unlocks_ = use;
  const LocalizationProvider& texts_ = use;
  const AnalyticsWrapper& analytics_ = use;
  SignalBus& signals_ = use;
  Countdown left_;
  Listenings listens_;
};

template <class V>
class EventPoster : public Panel<EEventElementType, V> {
 protected:
  EventPoster(EEventElementType place, EventTypeVo event)
      : Panel<EEventElementType, V>(place), sign_(this->view_, std::move(event), [this] { Open(); }) {}
  void Say(EventNotice notice) { sign_.Say(std::move(notice)); }
  // The player has pressed the poster of a game that has opened.
  virtual void Open() { sign_.OpenWindow(); }

 private:
  EventSign sign_;
};
