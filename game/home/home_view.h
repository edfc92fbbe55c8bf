// The buttons and counters around the board.
#pragma once
#include "engine/element/list.h"
#include "game/board/board.h"
#include "game/home/home.h"
#include "game/hud/hud.h"

struct FastBuyView : View {
  using View::View;
  Button buy{this, "buy"};  // the unit that earns most for its price
  Text price{this, "price"};
  Number saved{this, "saved"};  // how much of the price there is, 0 to 1
  LevelBadgeView level{this, "level"};
};

struct HomeView : View {
  Image fallingCoins{this, "fallingCoins"};  // fares are higher for a while
  Text softCurrency{this, "softCurrency"};
  Text coinIncomeText{this, "coinIncomeText"};
  Image idle{this, "idle"};  // nobody flies, so nothing comes in

  Button locationButton{this, "locationButton"};  // to the map
  Image currentLevelImage{this, "currentLevelImage"}, nextLevelImage{this, "nextLevelImage"};
  Image opener{this, "opener"};  // the unit that opens the next place; nobody knows it yet
  Slider progressBarToNextLevel{this, "progressBarToNextLevel"};
  Text nextLevelText{this, "nextLevelText"};

  List<HomeButtonView> left{this, "left"}, right{this, "right"};
  View leftSigns{this, "leftSigns"}, rightSigns{this, "rightSigns"};  // those of other features, below
  Button dropDownButton{this, "dropDownButton"};
  NotificationDot dropDownNotification{this, "dropDownNotification"};
  List<HomeButtonView> dropDown{this, "dropDown"};  // what one needs less often
  Button closeDropDownButton{this, "closeDropDownButton"};

  FastBuyView fastBuy{this, "fastBuy"};
  HomeButtonView unitShop{this, "unitShop"};
  Image trashBin{this, "trashBin"};  // there while a unit is dragged. The view plays "TrashBinUse"
};
