#include "game/economy/requests.h"

#include "engine/record/describe.h"
#include "game/messages/messages.h"

RECORD(TickerBalanceEntry, ticker, amount)
RECORD(BalancesWithRoundingValue, tickers)
RECORD(GetMyBalancesWithRounding)
REQUEST(GetMyBalancesWithRounding)
RECORD(TokenPriceValue, ticker, coefficient)
RECORD(VorlPriceValue, input, output)
RECORD(GetHardPrice)
REQUEST(GetHardPrice)
RECORD(BuyTobbValue, Price, TobbId)
RECORD(BuyTobb, userId, price, tobbId)
REQUEST(BuyTobb)
