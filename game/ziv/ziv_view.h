#pragma once
#include "engine/element/element.h"

// Ziv passing over the home screen.
struct ZivBonusButtonView : View {
  Number here{this, "here"};  // 1 while he is
  Button ufo{this, "ufo"};
};

// What he has brought. One of the four ways out is free, the others give more of the same: nobody leaves without.
struct ZivBonusView : View {
  Image rewardImage{this, "rewardImage"};
  Text rewardCount{this, "rewardCount"}, rewardSignature{this, "rewardSignature"};
  Button freeButton{this, "freeButton"}, adButton{this, "adButton"}, zirnButton{this, "zirnButton"};
  Button adOfferButton{this, "adOfferButton"};  // as much as the film, without it
  Text price{this, "price"};                    // of the zirnButton
};
