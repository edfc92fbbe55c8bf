#include "engine/record/table.h"

#include <fstream>
#include <sstream>

namespace {
std::filesystem::path& Folder() {
  static std::filesystem::path folder = VELMORA_SOURCE_DIR "/assets";
  return folder;
}
}  // namespace

const std::filesystem::path& AssetFolder() { return Folder(); }
void SetAssetFolder(std::filesystem::path folder) { Folder() = std::move(folder); }

std::string ReadAsset(const std::filesystem::path& name) {
  std::ifstream file(AssetFolder() / name, std::ios::binary);
  if (!file) throw std::runtime_error("cannot read " + (AssetFolder() / name).string());
  std::ostringstream text;
  text << file.rdbuf();
  return std::move(text).str();
}

std::vector<KnownTable>& KnownTables() {
  static std::vector<KnownTable> tables;
  return tables;
}

std::string TableText(std::string_view name) { return ReadAsset("tables/" + std::string(name) + ".json"); }

void NoRow(std::string_view message, const std::string& key) { throw std::runtime_error(std::string(message) + key); }
