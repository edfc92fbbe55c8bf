// Animations whose values or whose end matter to the rules. They run on frame time; the front end only paints them.
//
//   playing_ = tweens_.Play(Sequence()
//                               .Append(Tween(0.3f, [this](float t) { view_.fill = t; }))
//                               .Join(Tween(0.5f, ...))          // beside the one before it
//                               .Wait(0.2f)
//                               .Then([this] { Finish(); }));
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/signal/listening.h"
#include "engine/time/clock.h"

enum class Ease { Linear, OutQuad, InQuad, InOutQuad, OutBack };
float Eased(Ease ease, float t);

struct Tween {
  Tween(float seconds, std::function<void(float)> show, Ease ease = Ease::OutQuad)
      : seconds(seconds), show(std::move(show)), ease(ease) {}
  // From the value at the moment the step begins to `end`.
  static Tween To(float end, float seconds, std::function<float()> get, std::function<void(float)> set,
                  Ease ease = Ease::OutQuad);

  float seconds;
  std::function<void(float)> show;  // given 0 to 1, eased; always 1 at the end
  Ease ease;
  std::function<void()> begin = {};  // when its turn comes
};

class Sequence {
 public:
  Sequence& Append(Tween tween);
  Sequence& Append(Sequence sequence);
  Sequence& Join(Tween tween);  // starts together with what was appended last
  Sequence& Join(Sequence sequence);
  Sequence& Wait(float seconds);
  Sequence& Then(std::function<void()> act);
  Sequence& Repeat(int times);  // -1: until it is stopped
  float Seconds() const { return length_; }  // of one run

 private:
  friend class Tweens;
  struct Step {
    float start, seconds;
    std::function<void()> begin;
    std::function<void(float)> show;  // given the share of this step that has passed
    Ease ease = Ease::Linear;
    bool begun = false, ended = false;
  };
  void Add(Step step);
  std::vector<Step> steps_;
  float length_ = 0, last_start_ = 0;
  int repeat_ = 1;
};

// A running animation. Letting go of it stops it where it is, without calling anything.
class [[nodiscard]] Playing {
 public:
  Playing() = default;
  void Stop();
  void Complete();  // jumps to the end at once, and calls what waits there
  void SetSpeed(float speed);
  bool IsPlaying() const;

 private:
  friend class Tweens;
  struct State;
  explicit Playing(std::shared_ptr<State> state) : state_(std::move(state)) {}
  struct Owner {
    std::shared_ptr<State> state;
    Owner() = default;
    explicit Owner(std::shared_ptr<State> s) : state(std::move(s)) {}
    Owner(Owner&&) = default;
    Owner& operator=(Owner&& other) noexcept;
    ~Owner();
  } state_;
};

class Tweens {
 public:
  explicit Tweens(const Clock& clock) : clock_(clock) {}
  // The first step begins at once.
  Playing Play(Sequence sequence);
  void Run();  // part of every frame

 private:
  const Clock& clock_;
  std::vector<std::shared_ptr<Playing::State>> playing_;
};
