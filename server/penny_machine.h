// The player's pennies, for all that hand out some.
#pragma once
#include "server/server.h"

struct SlotMachineUpgradeVo;

// The player gets all of them, also when the bowl holds fewer.
void GivePennies(Player& player, int amount);
// How good the machine is by now.
const SlotMachineUpgradeVo& MachineOf(const Player& player);
