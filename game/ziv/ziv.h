// Ziv, the UFO bonus, drops by now and then, and has brought something.
#pragma once

struct SignalActivateZivBonusTutorial {};  // a lesson wants to show him: he comes now
