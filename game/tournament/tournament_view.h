#pragma once
#include "game/core/windows/pages.h"
#include "game/tournament/tournament.h"

struct TournamentView : View {
  Button close{this, "close"};
  PagesView pages{this, "pages"};
};

struct LeagueItemView : View {
  Button infoButton{this, "infoButton"};  // with its wind, and its name
  Toggle mine{this, "mine"};
};
// A tobb in a paper boat: the first one, the player, and who is next to them.
struct RegattaBoatView : View {
  Image tobb{this, "tobb"};
  Text place{this, "place"};
  Number way{this, "way"};  // 0 at the start, 1 where the first one is
  Toggle mine{this, "mine"};
};
// What stands in place of the race until there is one.
struct TournamentStatusView : View {
  using View::View;
  Text descriptionText{this, "descriptionText"}, hintDescriptionText{this, "hintDescriptionText"};
  Image gameIcon{this, "gameIcon"};  // of the other game in which the player races
  Text gameNameText{this, "gameNameText"};
  Slider condition{this, "condition"};  // how many of the first merges are done
  Text conditionText{this, "conditionText"};
  Button merge{this, "merge"};
};
struct GroupTournamentTabView : View {
  Text timerText{this, "timerText"};  // until the end
  List<RegattaBoatView> boats{this, "boats"};
  List<LeagueItemView> leagues{this, "leagues"};
  Text leagueRecommendationText{this, "leagueRecommendationText"};
  Text refreshTimeText{this, "refreshTimeText"};
  List<TopLeaderboardItemView> places{this, "places"};
  TopLeaderboardItemView myPlace{this, "myPlace"};  // once more, where the list may not show it

  TournamentStatusView status{this, "status"};
};

struct GroupTournamentLeaguesRewardInfoView : View {
  Button closeButton{this, "closeButton"};
  Image leagueImage{this, "leagueImage"};
  Text leagueHeaderText{this, "leagueHeaderText"};
  Text rules{this, "rules"};  // who moves up
  List<TopLeaderboardItemView> collection{this, "collection"};
};

struct GroupTournamentRewardItemView : View {
  Image rewardImage{this, "rewardImage"};
  Text rewardText{this, "rewardText"};
  Number fly{this, "fly"};  // from the chest to its place
};
struct GroupTournamentOverView : View {
  Button continueButton{this, "continueButton"};
  Number step{this, "step"};  // 0: the place, 1: the league, 2: the prize
  Text placeInfoText{this, "placeInfoText"};
  Image oldLeague{this, "oldLeague"}, newLeague{this, "newLeague"};
  Number change{this, "change"};  // from the one to the other
  Text leagueText{this, "leagueText"};
  List<GroupTournamentRewardItemView> rewards{this, "rewards"};
};
