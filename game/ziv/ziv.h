// Ziv, the UFO bonus, flies past from time to time and brings a gift.
#pragma once

struct SignalActivateZivBonusTutorial {};  // fired by a lesson: Ziv comes at once
