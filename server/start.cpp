// Answers to what every game asks for as it starts.
#include <algorithm>

#include "engine/record/table.h"
#include "game/core/loading/requests.h"
#include "game/core/time/requests.h"
#include "server/section.h"
#include "server/server.h"

namespace {
const Answer<GetServerTime> kTime = [](Player& player, const GetServerTime&) -> ServerTimeValue {
  return {player.NowMs()};
};

// The server comes with the game, so it expects the version that it has itself.
const Answer<ClientVersion> kVersion = [](Player&, const ClientVersion&) -> ClientVersionValue {
  static const Table<VersionSettingsVo> versions;
  return {versions->version, versions->stagingVersion, false};
};

const Answer<GetApplicationSettings> kSettings = [](Player&,
                                                    const GetApplicationSettings&) -> ApplicationSettingsValue {
  return {.TournamentRefreshFrequency = 60,
          .ProgressSaveFrequency = 60,
          .MergeScoreShareDigitLimit = 6,
          .MaxAdViewsAmount = 10};
};

const Answer<GetConfigs> kConfigs = [](Player&, const GetConfigs& ask) -> ConfigDataValue {
  std::map<std::string, Json> sections;
  for (const auto& [name, rows] : SectionRows()) {
    if (std::ranges::count(ask.categories, name)) sections.emplace(name, rows());
  }
  return {ToJson(sections)};
};
}  // namespace

std::vector<SectionRow>& SectionRows() {
  static std::vector<SectionRow> rows;
  return rows;
}
