#include "game/core/memberships/requests.h"

#include "engine/record/describe.h"

RECORD(AvailableMembershipsValue, SilverStatusesAmount, GoldStatusesAmount, PlatinumStatusesAmount)
REQUEST(GetAvailableMemberships)
