#pragma once
#include <algorithm>
#include <cstdint>

// How much of the whole that is, from 0 to 1, as a bar shows it. Where nothing is needed, it is full.
inline float ShareOf(std::int64_t part, std::int64_t whole) {
  return whole > 0 ? std::clamp(static_cast<float>(part) / static_cast<float>(whole), 0.f, 1.f) : 1;
}
