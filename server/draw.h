// Draws one of several rows by their weights.
#pragma once
#include <algorithm>
#include <vector>

#include "engine/random.h"

// Draws a row. One that weighs twice as much comes twice as often.
template <class Row, class W>
const Row& Draw(Random& chance, const std::vector<Row>& rows, W Row::*weight) {
  double all = 0;
  for (const Row& row : rows) all += row.*weight;
  double left = chance.Share() * all;
  for (const Row& row : rows) {
    if ((left -= row.*weight) < 0) return row;
  }
  return *std::ranges::max_element(rows, {}, weight);  // only for a share of exactly 1
}
