// Whoever sells zirn for real money: these packs are offered wherever it is short.
#pragma once
#include <functional>
#include <string>
#include <vector>

struct IZirnPacks {
  struct Pack {
    std::string Icon, Amount, Price, Points;  // as the player reads them; the last: rank points that come along
    std::function<void()> Buy;
  };
  virtual ~IZirnPacks() = default;
  virtual std::vector<Pack> Packs() const = 0;
};
