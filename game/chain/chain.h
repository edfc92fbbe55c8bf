// Gifts of the day on one line: each holds on to the next. Most cost nothing, some cost money. What hangs there says the
// server, in the section "ChainOffer".
#pragma once
#include "game/core/common/config_section.h"
#include "game/core/common/settings.h"
#include "game/core/rewards/rewards.h"

struct SlotMachineUpgradeVo;

enum class EChainOfferRewardType {
  Hard = 0,
  TemporaryAutoMerge = 1,  // seconds
  LargeGoldModifier = 2,   // better fares for a while, and for longer with a better penny machine
  Artefact = 3,
  LargeGold = 4,  // as the dearest tobb that coins buy
  Energy = 5,
  IronCapsule = 6,
  GoldCapsule = 7,
  DiamondCapsule = 8,
  Science = 9,
  CoachCard = 10,
  SpeedBoost = 11,  // so many
};
struct ChainOffersStagesRewardsVo {
  EChainOfferRewardType rewardType = EChainOfferRewardType::Hard;
  int amount = 0;
  int rewardId = 0;  // of a capsule
};
struct ChainOffersStagesVo {
  int stageId = 0;
  std::vector<ChainOffersStagesRewardsVo> rewards;
  bool isOffer = false;  // costs money: the product "offer_chain_<offerId>"
  int offerId = 0;
};
struct ChainOffersVo {
  int chainOfferId = 0;
  std::vector<ChainOffersStagesVo> stages;
  bool isActive = false;
};
struct ChainOfferValue {
  int cycleId = 0;
  bool isActive = false;
  std::vector<ChainOffersVo> chainOffers;
};
// The first that is active, or else the first; nullptr when the server has none.
const ChainOffersVo* CurrentChain(const std::vector<ChainOfferValue>& section);

std::string ChainProduct(const ChainOffersStagesVo& stage);

// Some are worth more with a better penny machine. Without those that only a newer server knows.
std::vector<Reward> RewardsOf(const ChainOffersStagesVo& stage, const SlotMachineUpgradeVo& machine);
