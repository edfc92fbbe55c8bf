#include "engine/record/migratable.h"

#include "engine/record/describe.h"

RECORD(Migratable, (Version, "__version"))

namespace {
void CheckVersion(std::int64_t version) {
  if (version < 1) throw std::runtime_error("[SerializationManager] Current version can't be less 1");
}
}  // namespace

Migrations::Migrations(std::int32_t version, std::map<std::int32_t, DataMigration> steps)
    : version_(version), steps_(std::move(steps)) {
  CheckVersion(version);
}

std::string Migrations::Apply(std::string text) const {
  std::int64_t version = Json::Parse(text)["__version"].Integer();
  CheckVersion(version);
  for (; version < version_; ++version) {
    const auto step = steps_.find(static_cast<std::int32_t>(version));
    if (step == steps_.end()) throw std::runtime_error("no migration from version " + std::to_string(version));
    text = step->second(text);
  }
  return text;
}
