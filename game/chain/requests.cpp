#include "game/chain/requests.h"

#include "engine/record/describe.h"

RECORD(ChainStageValue, stageId, claimed, locked)
RECORD(GetChainOfferValue, chainOfferId, stages)
REQUEST(GetChainOffer)
RECORD(ClaimChainRewardValue, chainOfferId, stageId, receipt)
REQUEST(ClaimChainOffer, userId, chainOfferId, stageId, receipt)
