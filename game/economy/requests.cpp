#include "game/economy/requests.h"

#include "engine/record/describe.h"
#include "game/messages/messages.h"

RECORD(TickerValue, ticker, amount)
RECORD(BalancesValue, tickers)
RECORD(GetMyBalancesWithRounding)
REQUEST(GetMyBalancesWithRounding)
RECORD(TokenPriceValue, ticker, coefficient)
RECORD(HardPriceValue, input, output)
RECORD(GetHardPrice)
REQUEST(GetHardPrice)
RECORD(BuyTobbValue, Price, TobbId)
RECORD(BuyTobb, userId, price, tobbId)
REQUEST(BuyTobb)
