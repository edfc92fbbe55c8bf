// How others lead the player to a page of the logbook. (To the first one: SignalOpenStatusProfileCareerTab of the hud.)
#pragma once

struct SignalOpenCareerSettingsTab {};  // opens the window, too
