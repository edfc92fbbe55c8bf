// The player's pennies, for the features that hand some out.
#pragma once
#include "server/server.h"

struct SlotMachineUpgradeVo;

// Adds all of the pennies, also when the bowl holds fewer.
void GivePennies(Player& player, int amount);
// The settings of the level that the player's machine has reached.
const SlotMachineUpgradeVo& MachineOf(const Player& player);
