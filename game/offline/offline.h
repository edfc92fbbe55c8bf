// What the runners earn in time that nobody saw pass: a skill leaps over it.
#pragma once
#include "game/core/skills/skills.h"
#include "game/runway/runway.h"

struct TimeTravelVariables {
  int Seconds = 0;
};
struct TimeTravelOfferVariables {
  int Hours = 0;
};

class OfflineEarningService {
 public:
  // The coins of so many seconds. Skills that run out meanwhile end on the way, and their part with them.
  BigInteger FastForward(std::int64_t seconds);

 private:
  SkillEntity* NextToEnd();
  SkillContext& context_ = use;
  Later<SkillService> skills_;  // which has the strategy that travels in time
  BonusTobbService& bonuses_ = use;
  ParameterService& parameters_ = use;
};
