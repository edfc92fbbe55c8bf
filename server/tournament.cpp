// The tournament: for two days everybody merges, in pools of twenty, for a prize and a better league.
#include <algorithm>

#include "engine/record/describe.h"
#include "game/tournament/requests.h"
#include "server/economy.h"
#include "server/neighbours.h"

namespace {
struct TournamentEntry {
  int round = 0;  // 0: not in any
  EGroupTournamentLeagueType league = EGroupTournamentLeagueType::Bronze;
  std::int64_t score = 0;
};
}  // namespace
RECORD(TournamentEntry, round, league, score)

namespace {
constexpr std::int64_t kMinute = 60'000, kRound = 48 * 60 * kMinute;
constexpr int kPool = 20, kPrizes = 3, kUp = 5, kDown = 16;  // places
constexpr int kMergesToJoin = 10, kSecondsBetweenReports = 60;

int RoundAt(std::int64_t ms) { return static_cast<int>(ms / kRound); }
std::int64_t BeginOf(int round) { return round * kRound; }

// Neighbours merge steadily, each at their own pace; in better leagues they are better, too.
std::vector<PlaceInPoolValue> PoolOf(const Player& player, const TournamentEntry& entry) {
  const double minutes = static_cast<double>(std::min(player.NowMs() - BeginOf(entry.round), kRound)) / kMinute;
  std::vector<PlaceInPoolValue> places{{0, entry.score, player.Id(), player.Nickname()}};
  for (const Neighbour& one : Neighbours(std::hash<std::string>()(player.Id()) + entry.round, kPool - 1)) {
    places.push_back({0, static_cast<std::int64_t>(minutes * one.zeal * (1 + static_cast<int>(entry.league))), one.id,
                      one.nickname});
  }
  std::stable_sort(places.begin(), places.end(), [](const auto& a, const auto& b) { return a.score > b.score; });
  for (std::size_t i = 0; i < places.size(); ++i) places[i].place = static_cast<int>(i) + 1;
  return places;
}
const PlaceInPoolValue& PlaceOf(const Player& player, const std::vector<PlaceInPoolValue>& pool) {
  return *std::find_if(pool.begin(), pool.end(), [&](const auto& one) { return one.userId == player.Id(); });
}

// What a place is worth. The prize is paid at once; the player learns of it when they ask.
TournamentRewardValue Settle(Player& player, const TournamentEntry& entry) {
  const int league = static_cast<int>(entry.league), place = PlaceOf(player, PoolOf(player, entry)).place;
  const int next =
      std::clamp(league + (place <= kUp) - (place >= kDown), 0, static_cast<int>(EGroupTournamentLeagueType::Diamond));
  TournamentRewardValue result{place, entry.league, static_cast<EGroupTournamentLeagueType>(next)};
  if (place <= kPrizes) {
    const Decimal prize = 5 * (kPrizes + 1 - place) * (1 + league);
    Award(player, prize);
    result.rewardType = 1;
    result.tournamentReward = {{0, prize}};
  }
  return result;
}

// Where the player stands in this round. One that has ended is settled first.
TournamentEntry EntryOf(Player& player) {
  auto entry = player.Get<TournamentEntry>("tournament");
  if (entry.round && entry.round != RoundAt(player.NowMs())) {
    const TournamentRewardValue result = Settle(player, entry);
    player.Set("tournament.result", result);
    entry = {.league = result.newLeagueType};
    player.Set("tournament", entry);
  }
  return entry;
}

const Answer<GetTournamentInfo> kInfo = [](Player& player, const GetTournamentInfo&) -> TournamentInfoValue {
  const bool joined = EntryOf(player).round;
  const int round = RoundAt(player.NowMs());
  return {.tournamentId = round,
          .nexUpdateDateMs = BeginOf(round + 1),
          .eventSendingInterval = kSecondsBetweenReports,
          .conditionCount = kMergesToJoin,
          .isRegistered = joined,
          .registeredAppId = player.App(),
          .isRewardNotificationReceived = !player.Get<TournamentRewardValue>("tournament.result").place};
};

const Answer<TournamentRegistration> kJoin = [](Player& player, const TournamentRegistration&) -> Nothing {
  TournamentEntry entry = EntryOf(player);
  entry.round = RoundAt(player.NowMs());
  player.Set("tournament", entry);
  return {};
};

const Answer<GetMyPull> kPool20 = [](Player& player, const GetMyPull&) -> PoolValue {
  const TournamentEntry entry = EntryOf(player);
  PoolValue value{.nextUpdateLeaderboardDateMs = player.NowMs() + 5 * kMinute, .leagueType = entry.league};
  if (!entry.round) return value;
  value.isPullStarted = true;
  value.places = PoolOf(player, entry);
  const PlaceInPoolValue& mine = PlaceOf(player, value.places);
  value.myPlace = {mine.place, static_cast<int>(std::min<std::int64_t>(mine.score, INT32_MAX))};
  return value;
};

// A merge counts as many points as the level of its units. Nobody merges five hundred times between two reports.
const Answer<AddPoints> kAddPoints = [](Player& player, const AddPoints& ask) -> Nothing {
  TournamentEntry entry = EntryOf(player);
  if (!entry.round || entry.round != ask.tournamentId) throw Refusal{ErrorCode::NotAllowed};
  int merges = 0;
  for (const EventDataParams& one : FromJson<TournamentDataParams>(ask.data).units) {
    if (one.level < 1 || one.level > 100 || one.count < 0 || one.count > 500 || (merges += one.count) > 500)
      throw Refusal{ErrorCode::InvalidScore};
    entry.score += one.level * one.count;
  }
  player.Set("tournament", entry);
  return {};
};

const Answer<GetTournamentReward> kReward = [](Player& player, const GetTournamentReward&) {
  EntryOf(player);
  const auto result = player.Get<TournamentRewardValue>("tournament.result");
  if (!result.place) throw Refusal{ErrorCode::RewardsIsNull};
  player.Set("tournament.result", TournamentRewardValue{});
  return result;
};
}  // namespace
