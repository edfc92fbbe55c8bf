// Chance. The game has one of these, so that a test can make it come out as it wants.
#pragma once
#include <cstdint>
#include <random>

class Random {
 public:
  explicit Random(std::uint64_t seed = std::random_device()()) : engine_(seed) {}
  // From 0 to 1, both of them possible.
  float Share() { return static_cast<float>(engine_() >> 40) / static_cast<float>((1 << 24) - 1); }
  // From 0 to count - 1.
  int Below(int count) { return std::uniform_int_distribution(0, count - 1)(engine_); }

 private:
  std::mt19937_64 engine_;
};
