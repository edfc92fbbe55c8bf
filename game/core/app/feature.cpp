#include "game/core/app/feature.h"

#include <algorithm>
#include <tuple>

namespace {
std::vector<Feature>& All() {
  static std::vector<Feature> all;
  return all;
}
}  // namespace

Feature::Feature(std::string_view name, Install project, Install game, int order)
    : name(name), project(project), game(game), order(order) {
  const auto before = [](const Feature& a, const Feature& b) {
    return std::tuple(a.order, a.name) < std::tuple(b.order, b.name);
  };
  All().insert(std::upper_bound(All().begin(), All().end(), *this, before), *this);
}

const std::vector<Feature>& Features() { return All(); }
