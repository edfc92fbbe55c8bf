// The hud: the bars at the top and at the bottom of the main screens.
#pragma once
#include "game/core/windows/notification_dot.h"
#include "game/hud/currency_observer.h"
#include "game/hud/signals.h"
