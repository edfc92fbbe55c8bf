#include "server/neighbours.h"

#include "engine/random.h"

std::vector<Neighbour> Neighbours(std::uint64_t seed, int count) {
  std::vector<std::string> names{"Hattie",   "gull and sons", "windfall",     "Teaspoon",  "Mr Kettle", "LateFerry",
                                 "Bluebell", "Captain Bun",   "north by tea", "Marzipan",  "Tilly",     "half a hat",
                                 "Barnaby",  "saltlamp",      "Quill",        "Old Penny", "Juniper",   "pocketful",
                                 "Wren",     "six knots",     "Cordial",      "Mabel",     "driftwood", "Uncle Tide",
                                 "Fennel",   "lantern 9",     "Rook",         "plum-jam",  "Zephyrine", "just Bob"};
  Random random(seed);
  std::vector<Neighbour> all;
  while (static_cast<int>(all.size()) < count && !names.empty()) {
    const auto at = names.begin() + random.Below(static_cast<int>(names.size()));
    all.push_back({"neighbour " + *at, *at, random.Share()});
    names.erase(at);
  }
  return all;
}
