#pragma once
#include "engine/element/element.h"

struct RateUsView : View {
  Button Accept{this, "Accept"}, Cancel{this, "Cancel"};
  Toggle ShowAgainToggle{this, "ShowAgainToggle"};
};
struct EnablePushNotificationsView : View {
  Button agreeButton{this, "agreeButton"}, cancelButton{this, "cancelButton"};
  Toggle showAgainToggle{this, "showAgainToggle"};
  Button close{this, "close"};
};
