// The calendar of rewards: seven huts on the beach, one for each day on which the player looks in. The server fills them, in
// the section "RewardCalendar".
#pragma once
#include "game/core/common/config_section.h"
#include "game/core/rewards/rewards.h"

struct SlotMachineUpgradeVo;

enum class ERewardCalendarType {
  Hard = 0,
  TemporaryAutoMerge = 1,  // seconds
  LargeGoldModifier = 2,   // better fares for a while, and for longer with a better penny machine
  Artefact = 3,
  LargeGold = 4,  // as the dearest tobb that coins buy
  Energy = 5,
  IronCapsule = 6,
  Science = 7,
  CoachCard = 8,
  Clover = 9,
};
struct RewardCalendarRewardVo {
  ERewardCalendarType RewardType = ERewardCalendarType::Hard;
  Decimal RewardAmount{1};
};
struct RewardCalendarDayVo {
  int DayId = 0;  // from 1
  std::vector<RewardCalendarRewardVo> Rewards;
  Decimal AdRewardMultiplier;  // for whoever sees a film first; 0: there is none
};
struct RewardCalendarValue {
  std::vector<RewardCalendarDayVo> rewardCalendarDayVos;
};
// So many times what is behind the door. Some are worth more with a better penny machine.
std::vector<Reward> RewardsOf(const RewardCalendarDayVo& day, const Decimal& times,
                              const SlotMachineUpgradeVo& machine);

// Sold while the seventh door is open. It can be had once each week.
inline constexpr const char* kCalendarOffer = "calendar_offer";
