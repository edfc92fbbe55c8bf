// What skills do on the board: boxes fall, and units merge by themselves.
#pragma once
#include "engine/time/timers.h"
#include "game/core/skills/skills.h"

struct DropBoxVariables {
  std::string BoxType;  // a name of EBoxType; empty for Simple
  int Amount = 0;
};

// Asks for one round of AutoMergeService.
struct ExecuteAutoMerge {};

class AutoMergeStrategy : public ISkillStrategy {
 public:
  ESkillStrategy Strategy() const override { return ESkillStrategy::AutoMerge; }
  SkillEntity* Apply(const SkillVo& skill) override;
  void Remove(SkillEntity&, const SkillVo&) override { rounds_ = {}; }
  std::string GetSkillPower(const SkillVo&) const override { return ""; }
  // While stopped, the skill merges nothing.
  void ActiveAutoMerge() { active_ = true; }
  void StopAutoMerge() { active_ = false; }

 private:
  SkillContext& skills_ = use;
  const Table<SwitchableSkillsVo>& settings_ = use;
  UidGenerator& uids_ = use[EUidGenerator::Skill];
  Timers& timers_ = use;
  Requests& requests_ = use;
  bool active_ = false;
  Listening rounds_;
};
