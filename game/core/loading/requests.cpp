#include "game/core/loading/requests.h"

#include "engine/record/describe.h"

RECORD(ClientVersionValue, ProductionVersion, StagingVersion, IsStaging)
REQUEST(ClientVersion)
RECORD(ConfigItem, id, json)
RECORD(ApplicationSettingsValue, TournamentRefreshFrequency, ProgressSaveFrequency, MergeScoreShareDigitLimit, Configs,
       IsMembershipInfluenceDailyTaskReward, MaxAdViewsAmount, PollFishCPAMultiplier)
REQUEST(GetApplicationSettings)
RECORD(ConfigDataValue, config)
REQUEST(GetConfigs, key, categories)
