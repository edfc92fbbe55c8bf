// What a player sees of the board.
#pragma once
#include "engine/element/list.h"

// The unit or box in a slot.
struct GameItemView : View {
  using View::View;
  Image sprite{this, "sprite"};
  Text level{this, "level"};          // the badge; hidden for boxes
  Image returnMark{this, "returnMark"};  // it runs on the runway, and a tap calls it back
};

// One slot. Plays "Add", "Drop", "Open", and for a merge "Merge" and then "PopUp".
struct HangarItemView : View {
  using View::View;
  Image platform{this, "platform"};
  Image border{this, "border"};  // what is being dragged can merge with the unit here
  Image shadow{this, "shadow"};  // what is being dragged would come here
  Image merging{this, "merging"};  // the two units that become one
  GameItemView item{this, "item"};
};

struct HangarsFieldView : View {
  Image place{this, "place"};
  List<HangarItemView> hangars{this, "hangars"};
  List<HangarItemView> bossBattle{this, "bossBattle"};
  List<HangarItemView> bossCommon{this, "bossCommon"};
  HangarItemView gamble{this, "gamble"};
  View runway{this, "runway"};  // units are sent there
};

// The unit under the finger, over all screens.
struct DragableHangarView : View {
  Image unit{this, "unit"};
};
