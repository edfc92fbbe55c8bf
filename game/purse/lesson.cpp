// Two lessons: one leads to the purse before it opens, the other shows how to move zirn once the player has some that
// can be moved.
#include "game/core/economy/balances.h"
#include "game/core/economy/currency_utils.h"
#include "game/core/lessons/lessons.h"
#include "game/core/unlocks/unlocks.h"

namespace {
const Lesson kPurse{
    "WithdrawalIntro",
    {{.Name = "OpenPurse", .Window = "Home", .ElementHighlight = "Withdraw", .Event = {"game.hudtab.open.Withdraw"}}},
    [](Scope& game) {
      return game.Get<GameContentUnlockedService>().CheckUnlockedContent(EGameContentType::Withdrawal);
    }};

const Lesson kMove{
    "Withdrawal",
    {{.Name = "Open", .Window = "Withdrawal", .ElementHighlight = "Deposit", .Event = {"Window.FromToConvert.Open"}},
     {.Name = "Swap", .Window = "FromToConvert", .ElementHighlight = "DepositSwap", .Event = {"game.depositswap"}},
     {.Name = "Max", .Window = "FromToConvert", .ElementHighlight = "DepositMax", .Event = {"game.depositmax"}}},
    nullptr,
    [](Scope& game) {
      using Hard = EHardCurrencyType;
      const auto has = [&](Hard part) {
        return game.Get<CurrencyService>().GetSubcurrency(part).Get<FractionalCurrencyAmount>().Sign() > 0;
      };
      return game.Get<CurrencyUtils>().CurrentHardCurrencyType() == Hard::Hard && (has(Hard::Hard) || has(Hard::WHard));
    }};
}  // namespace
