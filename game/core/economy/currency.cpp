#include "game/core/economy/currency.h"

#include "engine/record/describe.h"

RECORD(CurrencyState, Type, Value)
