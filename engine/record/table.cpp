#include "engine/record/table.h"

#include "engine/files.h"

std::vector<KnownTable>& KnownTables() {
  static std::vector<KnownTable> tables;
  return tables;
}

std::string TableText(std::string_view name) {
  const std::string path = AssetPath("tables/" + std::string(name) + ".json");
  if (auto text = ReadFile(path)) return *std::move(text);
  throw std::runtime_error("there is no table " + path);
}

void NoRow(std::string_view message, const std::string& key) { throw std::runtime_error(std::string(message) + key); }
