// What zirn is good for, before the purse opens.
#include "game/core/lessons/lessons.h"
#include "game/core/unlocks/unlocks.h"

namespace {
const Lesson kPurse{
    "WithdrawalIntro",
    {{.Name = "OpenPurse", .Window = "Home", .ElementHighlight = "Withdraw", .Event = {"game.hudtab.open.Withdraw"}}},
    [](Scope& game) {
      return game.Get<GameContentUnlockedService>().CheckUnlockedContent(EGameContentType::Withdrawal);
    }};
}  // namespace
