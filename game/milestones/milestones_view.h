// The screens that celebrate a new level, and a unit that the player has for the first time.
#pragma once
#include "engine/element/list.h"

struct RewardByLevelView : View {
  Image sprite{this, "sprite"};
  Text count{this, "count"}, name{this, "name"};
};
struct LevelUpView : View {
  Text oldLevel{this, "oldLevel"}, newLevel{this, "newLevel"}, story{this, "story"};
  List<RewardByLevelView> collector{this, "collector"};
  Button close{this, "close"};
};

struct UnitUnlockView : View {
  Image leftUnit{this, "leftUnit"}, rightUnit{this, "rightUnit"};  // the two units that were merged into the new one
  Image unit{this, "unit"};
  Text unitName{this, "unitName"}, unitLevel{this, "unitLevel"}, story{this, "story"};
  Slider speed{this, "speed"}, earnings{this, "earnings"};  // compared with the best unit
  Image nextUnit{this, "nextUnit"};
  Button close{this, "close"};
};
