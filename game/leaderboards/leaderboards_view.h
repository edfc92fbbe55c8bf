#pragma once
#include "engine/element/list.h"
#include "game/tournament/tournament.h"

struct HardLeaderboardRewardInfoView : View {
  Text hardRewardAmount{this, "hardRewardAmount"}, hardRewardPercent{this, "hardRewardPercent"};
  Text statusRewardAmount{this, "statusRewardAmount"};  // days of gold
};
struct HardLeaderboardTabView : View {
  Text timer{this, "timer"};  // until the week ends
  Text spent{this, "spent"};  // by all players together
  Text refreshTimeText{this, "refreshTimeText"};
  List<HardLeaderboardRewardInfoView> prizes{this, "prizes"};
  List<TopLeaderboardItemView> winners{this, "winners"};  // the first three
  List<TopLeaderboardItemView> places{this, "places"};
  TopLeaderboardItemView myPlace{this, "myPlace"};
  Button lastTournament{this, "lastTournament"};
};
struct SoftLeaderboardTabView : View {
  Text cupPlace{this, "cupPlace"};  // the player's place
  Text refreshTimeText{this, "refreshTimeText"};
  List<TopLeaderboardItemView> winners{this, "winners"};  // the first three
  List<TopLeaderboardItemView> places{this, "places"};
  TopLeaderboardItemView myPlace{this, "myPlace"};
};
struct LastTournamentView : View {
  Button closeButton{this, "closeButton"};
  List<TopLeaderboardItemView> winners{this, "winners"};  // the first three
  List<TopLeaderboardItemView> places{this, "places"};
};
