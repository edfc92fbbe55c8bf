#include "game/core/economy/requests.h"

#include "engine/record/describe.h"
#include "engine/record/table.h"
#include "game/core/counters/counters.h"

RECORD(TickerBalanceEntry, ticker, amount)
RECORD(BalancesWithRoundingValue, tickers)
REQUEST(GetMyBalancesWithRounding)
RECORD(DepositLimitConfigValue, lowerLimit, upperLimit, maxIntegerCharactersAmount, maxFractionCharactersAmount)
TABLE(DepositLimitConfigValue, "DepositLimits")
RECORD(TokenPriceValue, ticker, coefficient)
RECORD(VorlPriceValue, input, output)
REQUEST(GetHardPrice)
RECORD(BuyTobbValue, Price, TobbId)
REQUEST(BuyTobb, userId, price, tobbId, receipt)
RECORD(BuySkillValue, Price, SkillPurchaseKey)
REQUEST(BuySkill, userId, skillPurchaseKey, receipt)
RECORD(BuyScienceValue, Price, Reward)
REQUEST(BuyScience, userId, sciencePurchaseKey, receipt)
RECORD(BalanceConvertValue, isBalanceConverted)
REQUEST(BalanceConvert, userId, fromCurrency, toCurrency, amount, receipt)
REQUEST(UsdtToHardConvert, userId, amount, receipt)
RECORD(SpeedBoostTimeValue, latestRewardTime)
REQUEST(UseFreeSpeedBoost, userId, receipt)
REQUEST(UseAdSpeedBoost, userId, receipt)
REQUEST(GetFreeSpeedBoostTime, userId)
REQUEST(GetAdSpeedBoostTime, userId)

const Counted<SignalSpeedBoostActivate> kBoosts{"game.activatespeedboost.1", "game.activatespeedboost.2",
                                                "game.activatespeedboost.3"};
