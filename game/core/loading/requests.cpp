#include "game/core/loading/requests.h"

#include "engine/record/describe.h"

RECORD(ClientVersionValue, ProductionVersion, StagingVersion, IsStaging)
RECORD(ClientVersion)
REQUEST(ClientVersion)
RECORD(ConfigItem, id, json)
RECORD(ApplicationSettingsValue, TournamentRefreshFrequency, ProgressSaveFrequency, MergeScoreShareDigitLimit, Configs,
       IsMembershipInfluenceDailyTaskReward, MaxAdViewsAmount, PollFishCPAMultiplier)
RECORD(GetApplicationSettings)
REQUEST(GetApplicationSettings)
RECORD(ConfigDataValue, config)
RECORD(GetConfigs, key, categories)
REQUEST(GetConfigs)
