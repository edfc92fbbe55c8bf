#include "server/neighbours.h"

#include <algorithm>

#include "engine/random.h"

std::vector<Neighbour> Neighbours(std::uint64_t seed, int count) {
  std::vector<std::string> names{"Anselm",    "Bettine",   "Casimir",   "Dorle",     "Emmerich",  "Friedel",
                                 "Gesine",    "Hannes",    "Irmgard",   "Jost",      "Kunigunde", "Lorenz",
                                 "Mechthild", "Nepomuk",   "Ottilie",   "Pankraz",   "Quirin",    "Roswitha",
                                 "Severin",   "Traudl",    "Ulrike",    "Veit",      "Walburga",  "Xaver",
                                 "Ysolde",    "Zacharias", "Apollonia", "Balthasar", "Cordula",   "Dietmar"};
  Random random(seed);
  std::vector<Neighbour> all;
  while (static_cast<int>(all.size()) < count && !names.empty()) {
    const auto at = names.begin() + random.Below(static_cast<int>(names.size()));
    all.push_back({"neighbour " + *at, *at, random.Share()});
    names.erase(at);
  }
  return all;
}
