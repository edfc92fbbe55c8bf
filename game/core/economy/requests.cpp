#include "game/core/economy/requests.h"

#include "engine/record/describe.h"
#include "game/core/counters/counters.h"

RECORD(TickerBalanceEntry, ticker, amount)
RECORD(BalancesWithRoundingValue, tickers)
RECORD(GetMyBalancesWithRounding)
REQUEST(GetMyBalancesWithRounding)
RECORD(TokenPriceValue, ticker, coefficient)
RECORD(VorlPriceValue, input, output)
RECORD(GetHardPrice)
REQUEST(GetHardPrice)
RECORD(BuyTobbValue, Price, TobbId)
RECORD(BuyTobb, userId, price, tobbId, receipt)
REQUEST(BuyTobb)
RECORD(BuySkillValue, Price, SkillPurchaseKey)
RECORD(BuySkill, userId, skillPurchaseKey, receipt)
REQUEST(BuySkill)
RECORD(BuyScienceValue, Price, Reward)
RECORD(BuyScience, userId, sciencePurchaseKey, receipt)
REQUEST(BuyScience)
RECORD(BalanceConvertValue, isBalanceConverted)
RECORD(BalanceConvert, fromCurrency, toCurrency, amount)
REQUEST(BalanceConvert)
RECORD(UsdtToHardConvert, amount)
REQUEST(UsdtToHardConvert)
RECORD(SpeedBoostTimeValue, latestRewardTime)
RECORD(UseFreeSpeedBoost, userId)
REQUEST(UseFreeSpeedBoost)
RECORD(UseAdSpeedBoost, userId)
REQUEST(UseAdSpeedBoost)
RECORD(GetFreeSpeedBoostTime, userId)
REQUEST(GetFreeSpeedBoostTime)
RECORD(GetAdSpeedBoostTime, userId)
REQUEST(GetAdSpeedBoostTime)

const Counted<SignalSpeedBoostActivate> kBoosts{"game.activatespeedboost.1", "game.activatespeedboost.2",
                                                "game.activatespeedboost.3"};
