// The bar at the bottom of the main screens.
#pragma once
#include "engine/element/list.h"
#include "game/core/windows/notification_dot.h"

struct HudTabView : View {
  Button openButton{this, "openButton"};
  Image lock{this, "lock"};
  Toggle selected{this, "selected"};
  NotificationDot notification{this, "notification"};
};
struct GameplayHudView : View {
  List<HudTabView> tabs{this, "tabs"};
};
