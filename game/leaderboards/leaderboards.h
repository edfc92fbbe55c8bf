// Leaderboards, two lists beside the regatta: who has earned most coins, and who has spent most zirn this week. The first of
// those get a part of it back.
#pragma once
#include "game/leaderboards/requests.h"

struct SignalHardLeaderboardClicked {};
struct SignalSetUserLeaderboardPlace {
  int UserPlace = 0;
};
