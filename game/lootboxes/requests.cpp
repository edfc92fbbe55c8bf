#include "game/lootboxes/requests.h"

#include "engine/record/describe.h"
#include "game/core/counters/counters.h"

RECORD(CooldownedLootbox, LootboxId, openedAmount, lastOpenTime, zirnReward, owned)
RECORD(UsualLootbox, LootboxId, amount, zirnReward, boughtToday)
RECORD(LootboxesInfoValue, CooldownedLootboxes, UsualLootboxes)
REQUEST(GetLootboxesInfo, userId)
RECORD(UsualLootboxTimeValue, UpdateAt, cooldownedLootboxLimitUpdatedAt)
REQUEST(GetUsualLootboxTime)
RECORD(BuyLootboxValue, Price, LootboxId)
REQUEST(BuyLootbox, userId, lootboxId, receipt)
RECORD(CardReward, id, amount)
RECORD(BingoItemReward, id, amount)
RECORD(OpenLootboxValue, LootboxId, ScienceReward, HardReward, CardRewards, BingoItemRewards, NextHardReward,
       JackpotReward, JackpotPool)
REQUEST(OpenLootbox, userId, lootboxId, postcards, receipt)

const Counted<SignalLootboxOpened> kOpened{"game.lootboxopen", "game.openchest.1", "game.openchest.2",
                                           "game.openchest.3", &SignalLootboxOpened::IsSuccess};
