#include "game/core/app/feature.h"

#include <algorithm>
#include <cstdlib>

namespace {
std::vector<Feature>& All() {
  static std::vector<Feature> all;
  return all;
}
}  // namespace

Feature::Feature(std::string_view name, Install project, Install game, int order)
    : name(name), project(project), game(game), order(order) {
  static const bool is_reversed = std::getenv("VELMORA_REVERSED");
  const auto before = [](const Feature& a, const Feature& b) {
    return a.order != b.order ? a.order < b.order : is_reversed ? b.name < a.name : a.name < b.name;
  };
  All().insert(std::upper_bound(All().begin(), All().end(), *this, before), *this);
}

const std::vector<Feature>& Features() { return All(); }
