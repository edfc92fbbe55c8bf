// Made-up players. They fill the pools and leaderboards on a machine with few real ones.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct Neighbour {
  std::string id, nickname;
  double zeal = 0;  // from 0 to 1: how much they play
};
// Returns the same neighbours for the same seed, at most 30.
std::vector<Neighbour> Neighbours(std::uint64_t seed, int count);
