#include "game/penny_machine/requests.h"

#include "engine/record/describe.h"

RECORD(SlotMachineEnergyValue, EnergyAmount, LastUpdateTime)
RECORD(GetSlotMachineEnergy, userId)
REQUEST(GetSlotMachineEnergy)
RECORD(UseSlotMachineValue, rewardType, energySpent, amount, receipt)
RECORD(UseSlotMachine, userId, energy, receipt)
REQUEST(UseSlotMachine)
RECORD(ClaimVideoEnergy)
REQUEST(ClaimVideoEnergy)
RECORD(SlotMachineUpgradeDataValue, currentLevel, lastUpdateTimeMs, countMerge, speedUpPrice)
RECORD(GetSlotMachineUpgradeData, userId, maxUnitLevel)
REQUEST(GetSlotMachineUpgradeData)
RECORD(StartSlotMachineUpgrade, userId)
REQUEST(StartSlotMachineUpgrade)
RECORD(SaveCountMergeUnits, userId, count)
REQUEST(SaveCountMergeUnits)
RECORD(BuySpeedUp, userId, receipt)
REQUEST(BuySpeedUp)
