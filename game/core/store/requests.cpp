#include "game/core/store/requests.h"

#include "engine/record/describe.h"

RECORD(CollectOrderValue, receipt, isNew)
REQUEST(CollectOrder, userId, receipt)
REQUEST(TellOrder, order, product, account)
