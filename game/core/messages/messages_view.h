#pragma once
#include "engine/element/element.h"

struct GameplayNotificationsView : View {
  Text notificationText{this, "notificationText"};
};
struct ErrorMessageView : View {
  Button ok{this, "ok"};
  Text message{this, "message"};
  Button urlButton{this, "urlButton"};
  Text urlSignature{this, "urlSignature"};
};
struct ConfirmationView : View {
  Text description{this, "description"};
  Button accept{this, "accept"}, cancel{this, "cancel"};
};
struct WaitingView : View {};
