#pragma once
#include "engine/element/list.h"

struct LanguageItemView : View {
  Button button{this, "button"};  // can't be pressed for the present language
};
struct LanguageSelectionView : View {
  Button closeButton{this, "closeButton"};
  List<LanguageItemView> languages{this, "languages"};
};
