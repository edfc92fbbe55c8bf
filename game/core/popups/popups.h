// Pop-ups, that is windows that open by themselves, wait here: an offer, what was earned over night. They come one at a
// time, when the player is at home and no lesson runs.
//
//   pop_ups_.AddPopUp("ContentUnlocked");
//   pop_ups_.AddPopUp("Offer", SignalShowOffer{offer, left});    // the window hears this just before it opens
//   pop_ups_.AddPopUp(SignalOpenRateUs{});                       // opens no window, is only told
//
// A window that waits already isn't added again; with data, when that is the same: its operator== says so.
#pragma once
#include <concepts>
#include <deque>
#include <memory>
#include <string>

#include "engine/element/front_end.h"
#include "engine/scope/scope.h"
#include "engine/signal/signal_bus.h"
#include "engine/time/timers.h"
#include "game/core/common/settings.h"
#include "game/core/tutorial/tutorial.h"

struct WindowState;

class PopUpQueueService {
 public:
  void AddPopUp(std::string window) { Add({.window = std::move(window)}); }
  template <class S>
  void AddPopUp(std::string window, S data) {
    Add({std::move(window), SignalTypeOf<S>(), std::make_shared<const S>(std::move(data)), &Same<S>});
  }
  template <class S>
    requires(!std::convertible_to<S, std::string>)
  void AddPopUp(S data) { AddPopUp({}, std::move(data)); }
  void AddInFront(std::string window) { Add({.window = std::move(window)}, true); }  // what the others follow from
  // None for so long: what leads to them (two units that meet, a star on its way) is seen first.
  void Hold(double seconds);
  int Count() const { return static_cast<int>(queue_.size()); }  // that wait

  void OnTick();
  void OnScopeEnd() { Wait(); }

 private:
  struct PopUp {
    std::string window;
    SignalType data_type = {};
    std::shared_ptr<const void> data = {};
    bool (*same)(const void*, const void*) = nullptr;
  };
  template <class S>
  static bool Same(const void* a, const void* b) {
    if constexpr (std::equality_comparable<S>) return *static_cast<const S*>(a) == *static_cast<const S*>(b);
    return false;
  }
  void Add(PopUp pop_up, bool in_front = false);
  bool AtHome() const;
  void Wait();
  void Open();

  SignalBus& signals_ = use;
  Timers& timers_ = use;
  ElementTree& elements_ = use;
  const WindowState& windows_ = use;
  const TutorialContext& tutorials_ = use;
  const Table<GameSettingVo>& settings_ = use;
  std::deque<PopUp> queue_;
  Listening held_;
  Listening delay_;  // while it runs, nothing can be touched
};
