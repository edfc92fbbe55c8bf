// Keeps the house as ARCHITECTURE.md draws it. What these tests say names the line and the way out.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>

namespace {
struct Include {
  std::string from, to;  // files, from the root of the sources
  int line = 0;
  std::string Place() const { return from + ":" + std::to_string(line) + ": "; }
};

// "game/board", "game/core/time", "engine": what is one room of the house.
std::string Room(const std::string& file) {
  const auto part = [&](std::size_t from) { return file.find('/', from); };
  if (!file.starts_with("game/")) return file.substr(0, part(0));
  return file.substr(0, part(file.starts_with("game/core/") ? 10 : 5));
}

bool Ends(const std::string& file, std::string_view end) { return file.ends_with(end); }
// They look wherever they need to.
bool IsTest(const std::string& file) {
  return Ends(file, "_test.cpp") || Ends(file, "_bench.cpp") || Ends(file, "/testing.h") || Ends(file, "/testing.cpp");
}

std::vector<Include> AllIncludes() {
  std::vector<Include> all;
  for (const std::string top : {"engine", "game", "server", "qt"}) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(top)) {
      const std::string file = entry.path().generic_string();
      if ((!Ends(file, ".h") && !Ends(file, ".cpp")) || IsTest(file)) continue;
      std::ifstream in(file);
      std::string text;
      for (int line = 1; std::getline(in, text); ++line) {
        if (!text.starts_with("#include \"")) continue;
        const std::string to = text.substr(10, text.find('"', 10) - 10);
        if (Room(to) != Room(file)) all.push_back({file, to, line});
      }
    }
  }
  return all;
}

// The shortest way from one room to another, as the includes that lead there; nothing when there is none.
std::vector<Include> Way(const std::map<std::string, std::map<std::string, Include>>& doors, const std::string& from,
                         const std::string& to) {
  std::map<std::string, std::vector<Include>> reached{{from, {}}};
  std::vector<std::string> edge{from};
  while (!edge.empty()) {
    std::vector<std::string> next;
    for (const std::string& room : edge) {
      const auto found = doors.find(room);
      if (found == doors.end()) continue;
      for (const auto& [other, door] : found->second) {
        auto way = reached.at(room);
        way.push_back(door);
        if (other == to) return way;
        if (reached.emplace(other, std::move(way)).second) next.push_back(other);
      }
    }
    edge = std::move(next);
  }
  return {};
}
}  // namespace

TEST(House, EverythingPointsOneWay) {
  for (const Include& include : AllIncludes()) {
    const auto from = [&](std::string_view top) { return include.from.starts_with(top); };
    const auto to = [&](std::string_view top) { return include.to.starts_with(top); };
    if (from("engine/") && (to("game/") || to("server/") || to("qt/"))) {
      ADD_FAILURE() << include.Place()
                    << "engine/ knows nothing of this game. Move this file to game/core/, or hand it "
                    << "what it needs from " << include.to;
    } else if (from("game/") && (to("server/") || to("qt/"))) {
      ADD_FAILURE() << include.Place() << "the game knows neither its server nor its front end. Let " << include.to
                    << " stand behind an interface of engine/device or engine/element";
    } else if (from("game/core/") && to("game/") && !to("game/core/")) {
      ADD_FAILURE() << include.Place() << "game/core/ knows no feature. Let " << Room(include.to)
                    << " bring its part: a signal that it hears, a row that it registers, an interface that it binds";
    }
  }
}

// game/core/ is a library, whose headers are there for all but for its views. Of a feature, others see the header that is
// named like its folder, and what it asks of the server.
TEST(House, NobodyLooksIntoAnothersDrawers) {
  for (const Include& include : AllIncludes()) {
    if (!include.to.starts_with("game/")) continue;
    const std::string room = Room(include.to), header = include.to.substr(room.size() + 1);
    const std::string door = room.substr(room.rfind('/') + 1) + ".h";
    if (room.starts_with("game/core/") ? !Ends(header, "_view.h") : header == door || header == "requests.h") continue;
    ADD_FAILURE() << include.Place() << include.to << " is private to " << room << ". Include \"" << room << "/" << door
                  << "\", and let that offer what is missing";
  }
}

TEST(House, NoFoldersNeedEachOtherInARing) {
  std::map<std::string, std::map<std::string, Include>> doors;
  for (const Include& include : AllIncludes()) doors[Room(include.from)].emplace(Room(include.to), include);
  std::set<std::string> told;
  for (const auto& [room, others] : doors) {
    if (told.contains(room)) continue;
    const std::vector<Include> ring = Way(doors, room, room);
    if (ring.empty()) continue;
    std::string text;
    for (const Include& include : ring) {
      told.insert(Room(include.from));
      text += "\n  " + include.Place() + "needs " + include.to;
    }
    ADD_FAILURE() << "these folders need each other in a ring:" << text
                  << "\nTurn one of the lines round (a signal, an interface that the other folder binds), or move what "
                     "both need to the lower folder.";
  }
}
