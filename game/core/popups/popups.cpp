#include "game/core/popups/popups.h"

#include "game/core/app/feature.h"
#include "game/core/windows/window.h"

void PopUpQueueService::Add(PopUp pop_up, bool in_front) {
  const auto waits = [&](const PopUp& other) {
    return other.window == pop_up.window && other.data_type == pop_up.data_type &&
           (!other.data || other.same(other.data.get(), pop_up.data.get()));
  };
  if (!pop_up.window.empty() && std::ranges::any_of(queue_, waits)) return;
  queue_.insert(in_front ? queue_.begin() : queue_.end(), std::move(pop_up));
}

void PopUpQueueService::Hold(double seconds) {
  held_ = timers_.After(std::max(0., seconds - settings_->PopupAppearanceDelay), [] {});
}

bool PopUpQueueService::AtHome() const { return windows_.CurrentWindowName == "Home"; }

// A short breath before each, so that no tap meant for the board lands on it. Who holds something in the air puts it down
// first.
void PopUpQueueService::OnTick() {
  if (tutorials_.Has<TutorialActive>()) return Wait();
  if (queue_.empty() || held_ || delay_ || !AtHome() || elements_.Fingers() > 0) return;
  elements_.SetClosed(true);
  delay_ = timers_.After(settings_->PopupAppearanceDelay, [this] { Open(); });
}

void PopUpQueueService::Open() {
  elements_.SetClosed(false);
  if (!AtHome()) return;  // the game itself has opened something: the next return counts
  const PopUp next = std::move(queue_.front());
  queue_.pop_front();
  if (next.data) signals_.Fire(next.data_type, next.data.get());
  if (!next.window.empty()) OpenWindow(signals_, next.window);
}

void PopUpQueueService::Wait() {
  if (std::exchange(delay_, {})) elements_.SetClosed(false);
}

namespace {
const Feature kPopUps{"pop-ups", nullptr, [](Scope& game) { game.Bind<PopUpQueueService>(); }};
}  // namespace
