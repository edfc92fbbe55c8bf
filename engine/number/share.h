#pragma once
#include <algorithm>
#include <cstdint>

// `part` as a share of `whole`, from 0 to 1, for progress bars. 1 if `whole` is 0, so that the bar is full.
inline float ShareOf(std::int64_t part, std::int64_t whole) {
  return whole > 0 ? std::clamp(static_cast<float>(part) / static_cast<float>(whole), 0.f, 1.f) : 1;
}
