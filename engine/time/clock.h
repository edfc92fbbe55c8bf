// The game's only clock. The platform advances it once a frame; tests advance it by hand. No other code reads the time.
#pragma once
#include <cstdint>

class Clock {
 public:
  // Begins a frame. `seconds`: the time since the last one. `utc_ms`: the device's date.
  void Advance(double seconds, std::int64_t utc_ms);
  // For tests: advances the date by the same time.
  void Advance(double seconds) { Advance(seconds, utc_ms_ + static_cast<std::int64_t>(seconds * 1000)); }

  // The time for animations. After a long frame it only advances by kLongestStep, so that nothing jumps.
  float Delta() const { return delta_; }
  double Frame() const { return frame_; }
  // The time for timers and waiting. It counts all the time that passes, and never goes back.
  double Steady() const { return steady_; }
  // The device's date, which a player can set to anything: for greetings, not for rewards.
  std::int64_t UtcMs() const { return utc_ms_; }
  void SetUtcMs(std::int64_t ms) { utc_ms_ = ms; }

  static constexpr double kLongestStep = 1.0 / 3;
  // Timers that are due within this time are due now, as sixty frames of 1/60 add up to slightly less than a second.
  static constexpr double kSlack = 1e-4;

 private:
  float delta_ = 0;
  double frame_ = 0, steady_ = 0;
  std::int64_t utc_ms_ = 0;
};
