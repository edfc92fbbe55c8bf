#include "game/core/offers/requests.h"

#include "engine/record/describe.h"

RECORD(OffersAndBonusesValue, Bonuses, Offers)
REQUEST(GetOffersAndBonuses, userId)
REQUEST(RefuseOffer, userId, offerKey)
