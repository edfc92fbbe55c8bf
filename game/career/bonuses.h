// Texts for the parameters that help the player now.
#pragma once
#include "game/core/parameters/parameters.h"

// "+50%", "x2", "3". Throws for a parameter that isn't shown.
std::string BonusText(const ParameterEntity& parameter);
