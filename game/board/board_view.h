// What a player sees of the board.
#pragma once
#include "engine/element/list.h"
#include "game/board/units.h"

// The number of a level, on its colour.
struct LevelBadgeView : View {
  using View::View;
  Text number{this, "number"};
  void Show(int level, const UnitLevelColorDatabase& colors) {
    const UnitLevelColorVo& color = colors.GetColorByLevel(level);
    SetColor(color.BGColor);
    number.SetColor(color.TextColor);
    number = std::to_string(level);
  }
};

// The unit or box in a slot.
struct GameItemView : View {
  using View::View;
  Image sprite{this, "sprite"};
  LevelBadgeView level{this, "level"};   // hidden for boxes
  Image returnMark{this, "returnMark"};  // it runs on the runway, and a tap calls it back
  Number jump{this, "jump"};             // how high it stands above its slot, 0 to 1
};

// One slot. Plays "Add", "Drop", "Open", and for a merge "Merge" and then "PopUp".
struct HangarItemView : View {
  using View::View;
  Image platform{this, "platform"};
  Image border{this, "border"};    // what is being dragged can merge with the unit here
  Image shadow{this, "shadow"};    // what is being dragged would come here
  Image merging{this, "merging"};  // the two units that become one
  GameItemView item{this, "item"};
};

struct HangarsFieldView : View {
  Image place{this, "place"};
  List<HangarItemView> hangars{this, "hangars"};
  List<HangarItemView> bossBattle{this, "bossBattle"};
  List<HangarItemView> bossCommon{this, "bossCommon"};
  Number away{this, "away"};                  // how far the platforms of a fight have stepped back, 0 to 1
  HangarItemView gamble{this, "gamble"};      // Moth's barrel: who is put there is staked
  Button gambleLocked{this, "gambleLocked"};  // the same, as long as nobody plays there
  Button more{this, "more"};                  // one more hangar than anybody has
  Button queue{this, "queue"};                // crates that wait for a free slot
  Number waiting{this, "waiting"};            // how many they are
  View runway{this, "runway"};                // units are sent there
  Image takes{this, "takes"};                 // the one in the air would find a place there
};

// The unit under the finger, over all screens.
struct DragableHangarView : View {
  Image unit{this, "unit"};
};
