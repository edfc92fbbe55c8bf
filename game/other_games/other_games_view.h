// Adverts for other games, and for the players' channels in Telegram and Twitter.
#pragma once
#include "engine/element/page_dots.h"

struct AdvertView : View {
  Button close{this, "close"};
  Toggle dontShowToggle{this, "dontShowToggle"};
};
struct GameAppsAdContentPageItemView : View {
  Image pageImage{this, "pageImage"};
  Text descriptionText{this, "descriptionText"};
  Button buttonURL{this, "buttonURL"};
};
struct GameAppsAdView : AdvertView {
  List<GameAppsAdContentPageItemView> pages{this, "pages"};
  PageScrollStepper pageScrollStepper{this, "pageScrollStepper"};
};
struct TelegramAdView : AdvertView {
  Button joinButton{this, "joinButton"};
};
struct TwitterAdView : AdvertView {
  Button joinButton{this, "joinButton"};
};
