// The player's pennies, for all that hand out some.
#pragma once
#include "server/server.h"

struct SlotMachineUpgradeVo;

// Also more than the bowl holds.
void GivePennies(Player& player, int amount);
// How good the machine is by now.
const SlotMachineUpgradeVo& MachineOf(const Player& player);
