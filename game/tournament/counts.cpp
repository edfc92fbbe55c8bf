// Counts how regattas end, for errands and achievements.
#include "game/core/counters/counters.h"
#include "game/tournament/tournament.h"

namespace {
using Ended = SignalNewTournamentLeague;

std::string Of(const char* key, EGroupTournamentLeagueType league) {
  return key + std::to_string(static_cast<int>(league) + 1);
}
template <int kStep, int kPlace>
std::string Among(const Ended& end) {
  return end.UserPlace <= kPlace ? "game.leagueplace." + std::to_string(kStep) : "";
}

const Counted<Ended> kLeagues{[](const Ended& end) { return Of("game.getleague.", end.NewLeagueType); }};
const Counted<Ended> kTen{Among<1, 10>}, kThree{Among<2, 3>}, kWon{Among<3, 1>};
const Counted<Ended> kWonAnywhere{
    [](const Ended& end) { return std::string(end.UserPlace == 1 ? "game.leaguefirstplaceanywhere" : ""); }};
const Counted<Ended> kWonHere{
    [](const Ended& end) { return end.UserPlace == 1 ? Of("game.leaguefirstplace.", end.OldLeagueType) : ""; }};
const Counted<Ended> kUp{
    [](const Ended& end) { return std::string(end.NewLeagueType > end.OldLeagueType ? "game.leagueoneup" : ""); }};
}  // namespace
