// Leaderboards, two lists beside the regatta: the players who have earned most coins, and those who have spent most
// zirn this week. The first of the spenders get a part of it back.
#pragma once
#include "game/leaderboards/requests.h"

class WebSockets;
struct PlayerProfileContext;

// Tells the server what the player has earned since the first day.
void SendScore(WebSockets& server, const PlayerProfileContext& profile);

struct SignalHardLeaderboardClicked {};
struct SignalSetUserLeaderboardPlace {
  int UserPlace = 0;
};
