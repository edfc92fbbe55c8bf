// The one clock of the game. The platform moves it once a frame; a test moves it by hand. Nothing else reads the time.
#pragma once
#include <cstdint>

class Clock {
 public:
  // One frame later. `seconds` is what really passed; `utc_ms` is the device's own idea of the date.
  void Advance(double seconds, std::int64_t utc_ms);
  // For tests: the date goes along.
  void Advance(double seconds) { Advance(seconds, utc_ms_ + static_cast<std::int64_t>(seconds * 1000)); }

  // Frame time moves what a player sees. After a long frame it goes on in a small step, so that nothing jumps.
  float Delta() const { return delta_; }
  double Frame() const { return frame_; }
  // Steady time measures waiting. It leaves nothing out and never goes back.
  double Steady() const { return steady_; }
  // The device's date, which a player can set to anything: for greetings, not for rewards.
  std::int64_t UtcMs() const { return utc_ms_; }
  void SetUtcMs(std::int64_t ms) { utc_ms_ = ms; }

  static constexpr double kLongestStep = 1.0 / 3;
  // Sixty frames of 1/60 are not quite a second: what is due so soon is due now.
  static constexpr double kSlack = 1e-4;

 private:
  float delta_ = 0;
  double frame_ = 0, steady_ = 0;
  std::int64_t utc_ms_ = 0;
};
