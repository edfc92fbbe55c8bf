#include "engine/motion/steps.h"

void Steps::Play(std::function<void()> over) {
  over_ = std::move(over);
  Next();
}

void Steps::Next() {
  const int turn = ++turn_;
  waits_ = false;
  if (steps_.empty()) {
    playing_ = {};
    if (const auto over = std::exchange(over_, {})) over();
    return;
  }
  Step step = std::move(steps_.front());
  steps_.pop_front();
  step.sequence.Then([this, turn, then = step.then] {
    if (turn != turn_) return;
    then == WaitForTap ? void(waits_ = true) : Next();
  });
  Playing playing = tweens_.Play(std::move(step.sequence));
  if (turn == turn_) playing_ = std::move(playing);  // otherwise the step is already over, and Next() has set playing_
}

void Steps::Tap() {
  if (waits_) return Next();
  playing_.SetSpeed(kHurry);
}

void Steps::End() {
  while (IsPlaying()) waits_ ? Next() : playing_.Complete();
}

void Steps::Stop() {
  ++turn_;
  steps_.clear();
  over_ = {};
  playing_ = {};
  waits_ = false;
}
