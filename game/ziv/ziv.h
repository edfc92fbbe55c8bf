// Ziv, the UFO bonus, flies past from time to time and brings a gift.
#pragma once

struct SignalActivateZivBonusTutorial {};  // a lesson wants to show him: he comes now
