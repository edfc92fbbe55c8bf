#include "game/cards/requests.h"

#include "engine/record/describe.h"
#include "game/core/counters/counters.h"

RECORD(Card, cardId, experience, level)
RECORD(UsersCardsValue, Cards)
RECORD(GetUsersCards, userId)
REQUEST(GetUsersCards)
RECORD(UpgradeCard, userId, cardId, receipt)
REQUEST(UpgradeCard)

const Counted<SignalCardUpgrade> kLessons{"game.upgradecoach", kSaveAtOnce};
