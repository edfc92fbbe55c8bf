// Chance. The game has one of these, so that a test can make it come out as it wants.
#pragma once
#include <algorithm>
#include <cstdint>
#include <deque>
#include <random>

class Random {
 public:
  // So many that no two runs ever draw alike: ids are made of it, which nobody else may have.
  static std::uint64_t Seed() {
    std::random_device device;
    return std::uint64_t{device()} << 32 | device();
  }
  explicit Random(std::uint64_t seed = Seed()) : engine_(seed) {}
  // From 0 to 1, both of them possible.
  float Share() {
    if (!next.empty()) return Take();
    return static_cast<float>(engine_() >> 40) / static_cast<float>((1 << 24) - 1);
  }
  // From 0 to count - 1.
  int Below(int count) {
    if (!next.empty()) return std::min(static_cast<int>(Take() * static_cast<float>(count)), count - 1);
    return std::uniform_int_distribution(0, count - 1)(engine_);
  }

  // Only tests fill this: the shares, from 0 to 1, that are drawn before anything is left to chance.
  std::deque<float> next;

 private:
  float Take() {
    const float share = next.front();
    next.pop_front();
    return share;
  }
  std::mt19937_64 engine_;
};
