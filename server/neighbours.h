// Players who are not there: on a machine with one player, they make up the pools and lists of the others.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct Neighbour {
  std::string id, nickname;
  double zeal = 0;  // from 0 to 1: how much they play
};
// The same ones for the same seed; at most 30.
std::vector<Neighbour> Neighbours(std::uint64_t seed, int count);
