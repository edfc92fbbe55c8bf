// Saves write a Uid as {"_value":n}.
#include "engine/entity/uid.h"
#include "engine/record/describe.h"

RECORD(Uid, _value)
