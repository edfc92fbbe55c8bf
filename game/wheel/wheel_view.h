#pragma once
#include "engine/element/list.h"

struct WheelSectorView : View {
  Image picture{this, "picture"};
  Text amount{this, "amount"};
};
struct WheelRingView : View {
  using View::View;
  Slider turn{this, "turn"};  // how far the ring has turned, clockwise; at 0 the first sector is under the pointer
  List<WheelSectorView> sectors{this, "sectors"};
};
struct WheelKeyView : View {  // a place for a key
  Image key{this, "key"};
};

struct FortunesWheelView : View {
  Button close{this, "close"}, odds{this, "odds"};
  Slider ring{this, "ring"};    // which ring is in front: 0 the simple one, 1 the gold one. A swipe moves it
  Button hurry{this, "hurry"};  // a tap on the wheel while it stops
  WheelRingView simple{this, "simple"}, gold{this, "gold"};
  Button left{this, "left"}, right{this, "right"};
  Text which{this, "which"};

  List<WheelKeyView> slots{this, "slots"};
  Number chest{this, "chest"};  // how far the chest is open
  Text jackpot{this, "jackpot"};
  Text words{this, "words"};  // what Pip says, who has read the manual

  Text timeLeft{this, "timeLeft"};  // the time until the next free turn
  Button free{this, "free"}, hard{this, "hard"}, goOn{this, "goOn"}, accept{this, "accept"};
  Text price{this, "price"};  // the price of a turn with `hard`
};

struct ChanceItemView : View {
  Image icon{this, "icon"};
  Text name{this, "name"}, amount{this, "amount"}, chance{this, "chance"};
};
struct FortunesWheelChancesView : View {
  Button close{this, "close"};
  List<ChanceItemView> prizes{this, "prizes"};
};

// Asks whether the player takes the prize or goes on collecting keys.
struct SaveKeysView : View {
  Image rewardImage{this, "rewardImage"};
  Text rewardText{this, "rewardText"};
  Button accept{this, "accept"}, cancel{this, "cancel"};
};
