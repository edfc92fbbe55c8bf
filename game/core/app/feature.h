// A feature of the game joins by an object like this in one of its .cpp files: nobody includes or calls it.
//
//   const Feature kBoard{"board", InstallBoard, InstallBoardGame};
#pragma once
#include <string_view>
#include <vector>

class Scope;

struct Feature {
  using Install = void (*)(Scope&);
  // `project` binds what lives for the whole run, `game` what lives between two restarts. Features install by `order`, then by
  // name; features that others build on have a low one.
  Feature(std::string_view name, Install project, Install game = nullptr, int order = 0);

  std::string_view name;
  Install project, game;
  int order;
};

// All features, in the order in which they install.
const std::vector<Feature>& Features();
