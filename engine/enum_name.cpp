#include "engine/enum_name.h"

std::vector<std::string_view> enumeration::Split(std::string_view listing) {
  constexpr std::string_view kBefore = "Values = {";
  listing.remove_prefix(listing.find(kBefore.substr(0, kBefore.size() - 1)) + kBefore.size());
  listing = listing.substr(0, std::min(listing.find("};"), listing.find(">]")));  // as g++ and clang++ close it
  std::vector<std::string_view> names;
  while (!listing.empty()) {
    const std::size_t comma = std::min(listing.find(", "), listing.size());
    const std::string_view name = listing.substr(0, comma);
    // "(Old)1" is a value without a name, "(anonymous namespace)::Old::Zero" is not.
    const std::size_t cast = name.rfind(')');
    names.push_back(cast != name.npos && name[cast + 1] != ':' ? "" : name.substr(name.rfind(':') + 1));
    listing.remove_prefix(std::min(comma + 2, listing.size()));
  }
  return names;
}
