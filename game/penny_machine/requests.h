// What the client asks of the server about the penny machine. The server alone decides what a pull brings.
#pragma once
#include "game/core/net/protocol.h"

struct SlotMachineEnergyValue {
  int EnergyAmount = 0;
  std::int64_t LastUpdateTime = 0;  // unix ms: since then the next penny is on its way
};
struct GetSlotMachineEnergy {
  static constexpr Route kRoute{"torvanes", "lobby_getSlotMachineEnergy", ReplyStyle::OnSuccess};
  using Reply = SlotMachineEnergyValue;
  std::string userId;
};
using SignalGetSlotMachineEnergy = Replied<GetSlotMachineEnergy>;

struct UseSlotMachineValue {
  int rewardType = 0;  // an ESlotMachinePrizeType; -1: the pull was refused
  int energySpent = 0;
  std::int64_t amount = 0;  // of a prize that the server keeps: it has credited so much
  std::string offer;        // what else is sold for money, and is the player's now
  Receipt receipt;          // of a prize that the game hands over
};
struct UseSlotMachine {
  static constexpr Route kRoute{"torvanes", "lobby_useSlotMachine", ReplyStyle::OrError};
  using Reply = UseSlotMachineValue;
  std::string userId;
  int energy = 0;  // the bet
  Receipt receipt;
};
using SignalUseSlotMachine = Replied<UseSlotMachine>;

struct ClaimVideoEnergy {  // a penny for a film, once a day
  static constexpr Route kRoute{"torvanes", "lobby_claimVideoEnergy", ReplyStyle::Silent};
  using Reply = bool;
  std::string userId;
  Receipt receipt;
};

struct SlotMachineUpgradeDataValue {
  int currentLevel = 0;
  std::string lastUpdateTimeMs = "0";  // since when somebody works on the machine; "0": nobody does
  int countMerge = 0;                  // towards the next level
  int speedUpPrice = 0;
};
struct GetSlotMachineUpgradeData {
  static constexpr Route kRoute{"torvanes", "lobby_getSlotMachineUpgradeData", ReplyStyle::OnSuccess};
  using Reply = SlotMachineUpgradeDataValue;
  std::string userId;
  int maxUnitLevel = 0;
};
using SignalGetSlotMachineUpgradeData = Replied<GetSlotMachineUpgradeData>;

struct StartSlotMachineUpgrade {
  static constexpr Route kRoute{"torvanes", "lobby_startSlotMachineUpgrade", ReplyStyle::OrError};
  using Reply = bool;
  std::string userId;
  Receipt receipt;
};

struct SaveCountMergeUnits {  // merges since the last report
  static constexpr Route kRoute{"torvanes", "lobby_saveCountMergeUnits", ReplyStyle::OnSuccess};
  using Reply = bool;
  std::string userId;
  int count = 0;
};
using SignalSaveCountMergeUnits = Replied<SaveCountMergeUnits>;

struct BuySpeedUp {  // the work on the machine is done at once
  static constexpr Route kRoute{"torvanes", "lobby_buySpeedUp", ReplyStyle::OrError};
  using Reply = bool;
  std::string userId;
  Receipt receipt;
};
