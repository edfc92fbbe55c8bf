#include "game/polls/requests.h"

#include "engine/record/describe.h"

RECORD(PollOption, answer, percent)
RECORD(PollValue, answers, endDate, id, question, isVoted, selectedOption)
RECORD(PollAllHistoryValue, polls, isPollHistory)
RECORD(PollAddValue, isSuccess)
RECORD(PollOptionPercent, isImage, answer, count, percent, optionId)
RECORD(PollVotesValue, votes)
REQUEST(PollHistory, language)
REQUEST(PollAdd, answer, id)
REQUEST(PollVotes, id)
