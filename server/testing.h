// What tests of the game with its server need: WholeGame, on the same evening each time.
#pragma once
#include "engine/testing.h"
#include "game/core/windows/window.h"
#include "server/same_evening.h"
#include "server/whole_game.h"
