// The player's logbook: how it is going, and the settings.
#pragma once
#include "engine/element/list.h"

struct SwitcherView : View {
  Text name{this, "name"};
  Toggle on{this, "on"};
};

struct ActiveBonusItemView : View {
  Image icon{this, "icon"};
  Text title{this, "title"}, value{this, "value"};
};

struct CareerView : View {
  Button close{this, "close"};
  Toggle stats{this, "stats"}, helps{this, "helps"}, settings{this, "settings"};

  View statsTab{this, "statsTab"};
  Image maxUnitImage{&statsTab, "maxUnitImage"};
  Text maxUnitName{&statsTab, "maxUnitName"}, maxUnitLevelText{&statsTab, "maxUnitLevelText"};
  Text playerLevel{&statsTab, "playerLevel"};
  Slider sliderLevel{&statsTab, "sliderLevel"};
  Image locationIcon{&statsTab, "locationIcon"};
  Text locationText{&statsTab, "locationText"};
  Text earningPerSec{&statsTab, "earningPerSec"}, totalEarning{&statsTab, "totalEarning"};

  View helpsTab{this, "helpsTab"};
  List<ActiveBonusItemView> bonuses{&helpsTab, "bonuses"};

  View settingsTab{this, "settingsTab"};
  View mainContainer{&settingsTab, "mainContainer"};
  List<SwitcherView> switchers{&mainContainer, "switchers"};
  Button languageChangeButton{&mainContainer, "languageChangeButton"};
  Button openNotificationButton{&mainContainer, "openNotificationButton"};
  View notificationTab{&settingsTab, "notificationTab"};
  List<SwitcherView> notifications{&notificationTab, "notifications"};  // the first one is for all
  Button closeNotification{&notificationTab, "closeNotification"};
};
