#pragma once
#include "engine/element/element.h"

// What a box holds, and what it could hold. One of the four ways there is free; the others raise it further.
struct FreeUpgradeView : View {
  Image currentUnitImage{this, "currentUnitImage"}, newUnitImage{this, "newUnitImage"};
  Text currentUnitName{this, "currentUnitName"}, newUnitName{this, "newUnitName"};
  Text currentUnitLevel{this, "currentUnitLevel"}, newUnitLevel{this, "newUnitLevel"};
  Button freeButton{this, "freeButton"}, adButton{this, "adButton"}, zirnButton{this, "zirnButton"};
  Button freeByOfferButton{this, "freeByOfferButton"};
  Text price{this, "price"};  // of the zirnButton
  Button close{this, "close"};
};
