// Reads saves that earlier versions of the game have written.
#pragma once
#include <map>

#include "engine/record/migratable.h"

constexpr int kPlayerSaveVersion = 5;

class TimeProvider;
class UidGenerator;
struct GameplayBonusesVo;
// Slots of older saves get ids from `hangars`.
std::map<std::int32_t, DataMigration> PlayerSaveMigrations(const GameplayBonusesVo& bonuses, const TimeProvider& time,
                                                           UidGenerator& hangars);
