// Whoever sells zirn for real money: these packs are offered wherever it is short.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/number/decimal.h"

struct IZirnPacks {
  struct Pack {
    std::string Icon, Amount, Price, Points;  // as the player reads them; the last: rank points that come along
    std::function<void()> Buy;
    bool IsNearest = false;  // the smallest that is enough, or else the largest
  };
  virtual ~IZirnPacks() = default;
  virtual std::vector<Pack> Packs(const Decimal& missing) const = 0;
};
