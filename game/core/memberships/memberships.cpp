#include "game/core/memberships/memberships.h"

#include "engine/record/describe.h"

RECORD(StatusVo, Id, Type, Name, Icon)
RECORD(StatusMembershipVo, Id, Type, Name, BestValue, ZirnCount, InstantBonus, Duration, Order, IsActive, StatusLevel,
       OnlineIncome, OfflineEarning)
RECORD(StatusGameplayBonusVo, Id, Type, OfflineEarningSkillId, IncomeUnitSkillId)
