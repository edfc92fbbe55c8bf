#pragma once
#include "engine/element/list.h"

struct ConfirmPurchaseView : View {
  Text headerText{this, "headerText"};
  Image item{this, "item"};  // hidden where only the price is asked about
  Text itemName{this, "itemName"}, itemText{this, "itemText"};
  Button buyButton{this, "buyButton"};  // its caption is the price
  Button closeButton{this, "closeButton"};
};

// A pack that helps.
struct ItemCurrencyView : View {
  using View::View;
  Image icon{this, "icon"};
  Text amount{this, "amount"};
  Text points{this, "points"};
  Toggle nearest{this, "nearest"};  // this one is enough
  Button button{this, "button"};    // its picture is the currency, its caption the price
};

struct NotEnoughCurrencyView : View {
  Image RequireIcon{this, "RequireIcon"};
  Text RequireCurrency{this, "RequireCurrency"};  // what is missing
  Text Signature{this, "Signature"};
  List<ItemCurrencyView> CurrencyCollectionView{this, "CurrencyCollectionView"};
  View ConvertContainer{this, "ConvertContainer"};  // USDT that would cover it
  Text BalanceCoverUsdtText{this, "BalanceCoverUsdtText"};
  Button Confirm{this, "Confirm"};
  Button Close{this, "Close"};
};
