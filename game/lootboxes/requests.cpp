#include "game/lootboxes/requests.h"

#include "engine/record/describe.h"
#include "game/core/counters/counters.h"

RECORD(CooldownedLootbox, LootboxId, openedAmount, lastOpenTime, zirnReward, owned)
RECORD(UsualLootbox, LootboxId, amount, zirnReward, boughtToday)
RECORD(LootboxesInfoValue, CooldownedLootboxes, UsualLootboxes)
RECORD(GetLootboxesInfo, userId)
REQUEST(GetLootboxesInfo)
RECORD(UsualLootboxTimeValue, UpdateAt, cooldownedLootboxLimitUpdatedAt)
RECORD(GetUsualLootboxTime)
REQUEST(GetUsualLootboxTime)
RECORD(BuyLootboxValue, Price, LootboxId)
RECORD(BuyLootbox, userId, lootboxId, receipt)
REQUEST(BuyLootbox)
RECORD(CardReward, id, amount)
RECORD(BingoItemReward, id, amount)
RECORD(OpenLootboxValue, LootboxId, ScienceReward, HardReward, CardRewards, BingoItemRewards, NextHardReward,
       JackpotReward, JackpotPool)
RECORD(OpenLootbox, userId, lootboxId, postcards, receipt)
REQUEST(OpenLootbox)

const Counted<SignalLootboxOpened> kOpened{"game.lootboxopen", "game.openchest.1", "game.openchest.2",
                                           "game.openchest.3", &SignalLootboxOpened::IsSuccess};
