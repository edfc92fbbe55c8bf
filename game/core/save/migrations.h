// Saves as earlier versions of the game wrote them.
#pragma once
#include <map>

#include "engine/record/migratable.h"

constexpr int kPlayerSaveVersion = 5;

class TimeProvider;
class UidGenerator;
struct GameplayBonusesVo;
// Slots get numbers of their own, which `hangars` gives out.
std::map<std::int32_t, DataMigration> PlayerSaveMigrations(const GameplayBonusesVo& bonuses, const TimeProvider& time,
                                                           UidGenerator& hangars);
