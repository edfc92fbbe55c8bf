// What the client asks of the server about polls.
#pragma once
#include "game/core/net/protocol.h"

struct PollOption {
  std::string answer;   // a picture: its path in the storage
  std::string percent;  // the answer's share of the votes
};
struct PollValue {
  std::vector<PollOption> answers;
  std::string endDate;  // "27 Dec 2026 23:00", UTC
  int id = 0;
  std::string question;
  bool isVoted = false;
  int selectedOption = 0;  // the answer that this player has chosen
};
struct PollAllHistoryValue {
  std::vector<PollValue> polls;
  bool isPollHistory = false;
};
struct PollHistory {
  static constexpr Route kRoute{"blog", "poll_getPollHistory"};
  using Reply = PollAllHistoryValue;
  std::string language;  // as Language names it; a server that doesn't know it answers in English
};
using SignalPollHistory = Replied<PollHistory>;

struct PollAddValue {
  bool isSuccess = false;
};
struct PollAdd {
  static constexpr Route kRoute{"blog", "vote_addVote"};
  using Reply = PollAddValue;
  int answer = 0;  // the index of the answer in the poll
  int id = 0;
};
using SignalPollAdd = Replied<PollAdd>;

struct PollOptionPercent {
  bool isImage = true;
  std::string answer;
  int count = 0, percent = 0, optionId = 0;
};
struct PollVotesValue {
  std::vector<PollOptionPercent> votes;  // one for each answer, in their order
};
struct PollVotes {
  static constexpr Route kRoute{"blog", "vote_getAllVotesByPollId"};
  using Reply = PollVotesValue;
  int id = 0;
};
using SignalPollVotes = Replied<PollVotes>;
