// What helps the player now: the parameters, as they are written for people.
#pragma once
#include "game/core/parameters/parameters.h"

// "+50%", "x2", "3". Throws for a parameter that isn't shown.
std::string BonusText(const ParameterEntity& parameter);
