// Leaderboards, two lists beside the regatta: who has earned most coins, and who has spent most zirn this week. The first of
// those get a part of it back.
#pragma once
#include "game/core/time/time_provider.h"
#include "game/leaderboards/requests.h"

// In seconds. The server may send others.
struct LeaderboardSettingVo {
  int SoftLeaderboardUpdateIntervalSec = 300, ShareScoreIntervalSec = 60;
  int HardLeaderboardUpdateIntervalSec = 300;
  int HardLeaderboardUpdateEndDelaySec = 5;  // from the end of a week to the question how it went
  int GroupLeaderboardUpdateIntervalSec = 120;
};

struct SignalHardLeaderboardClicked {};
struct SignalOpenLeaderboardTab {};
struct SignalSetUserLeaderboardPlace {
  int UserPlace = 0;
};
