// A new poll begins each Monday, and is open for two weeks. So there are always two of them.
#include <algorithm>
#include <ctime>
#include <iomanip>
#include <sstream>

#include "engine/record/describe.h"
#include "engine/record/table.h"
#include "game/polls/requests.h"
#include "server/server.h"

namespace {
struct PollRow {
  std::string English, German;
  std::vector<std::string> Pictures;
  std::vector<int> Neighbours;  // how many neighbours have voted for each picture
};
}  // namespace
RECORD(PollRow, English, German, Pictures, Neighbours)
TABLE(PollRow, "Polls")

namespace {
constexpr int kWeeks = 2, kKept = 6;  // how long a poll runs; how many polls are shown

const PollRow& RowOf(int id) {
  static const Table<PollRow> all;
  return all.Rows().at(id % all.Rows().size());
}
std::string KeyOf(int id) { return "poll." + std::to_string(id); }
// The votes of all players are kept under one name, counted for each answer.
Player Box(Player& player) { return player.Another("polls"); }
std::int64_t EndOf(int id) { return DateTimeHelper::StartOfLocalDay(7 * (id + kWeeks) - 3); }
// As people read it, by UTC.
std::string DateOf(std::int64_t ms, bool german) {
  const std::time_t moment = ms / 1000;
  std::tm date{};
  std::ostringstream text;
  text << std::put_time(gmtime_r(&moment, &date), german ? "%d.%m.%Y %H:%M" : "%d %b %Y %H:%M");
  return text.str();
}
bool IsThere(const Player& player, int id) { return id <= player.Week() && id > player.Week() - kKept; }

std::vector<PollOptionPercent> VotesOf(Player& player, int id) {
  const PollRow& row = RowOf(id);
  auto players = Box(player).Get<std::vector<int>>(KeyOf(id));
  players.resize(row.Pictures.size());
  std::vector<PollOptionPercent> votes;
  int all = 0;
  for (std::size_t i = 0; i < row.Pictures.size(); ++i) {
    votes.push_back({.answer = row.Pictures[i], .count = row.Neighbours.at(i) + players[i], .optionId = int(i)});
    all += votes.back().count;
  }
  for (PollOptionPercent& vote : votes) vote.percent = (100 * vote.count + all / 2) / std::max(all, 1);
  return votes;
}

const Answer<PollHistory> kPolls = [](Player& player, const PollHistory& ask) -> PollAllHistoryValue {
  PollAllHistoryValue history{.isPollHistory = true};
  const bool german = ask.language == "German";
  for (int id = int(player.Week()); IsThere(player, id); --id) {
    const int vote = player.Get<int>(KeyOf(id), -1);
    PollValue poll{.endDate = DateOf(EndOf(id), german), .id = id, .isVoted = vote >= 0};
    poll.question = german ? RowOf(id).German : RowOf(id).English;
    poll.selectedOption = std::max(vote, 0);
    for (const PollOptionPercent& answer : VotesOf(player, id))
      poll.answers.push_back({answer.answer, std::to_string(answer.percent)});
    history.polls.push_back(std::move(poll));
  }
  return history;
};

const Answer<PollAdd> kVote = [](Player& player, const PollAdd& ask) -> PollAddValue {
  player.NeedAccount();
  const bool open = IsThere(player, ask.id) && EndOf(ask.id) > player.NowMs();
  if (!open || ask.answer < 0 || ask.answer >= int(RowOf(ask.id).Pictures.size())) return {false};
  // The same vote again means that its answer was lost.
  if (const int vote = player.Get<int>(KeyOf(ask.id), -1); vote >= 0) return {vote == ask.answer};
  player.Set(KeyOf(ask.id), ask.answer);
  Player box = Box(player);
  auto votes = box.Get<std::vector<int>>(KeyOf(ask.id));
  votes.resize(RowOf(ask.id).Pictures.size());
  ++votes[ask.answer];
  box.Set(KeyOf(ask.id), votes);
  return {true};
};

const Answer<PollVotes> kVotes = [](Player& player, const PollVotes& ask) -> PollVotesValue {
  if (!IsThere(player, ask.id)) throw Refusal{ErrorCode::UnknownError};
  return {VotesOf(player, ask.id)};
};
}  // namespace
