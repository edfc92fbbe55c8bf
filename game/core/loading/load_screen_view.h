#pragma once
#include "engine/element/element.h"

struct LoadScreenView : View {
  Slider progressSlider{this, "progressSlider"};
  Text loadingText{this, "loadingText"};
};
struct NotificationView : View {
  Button Ok{this, "Ok"};
  Text Title{this, "Title"}, Message{this, "Message"};
};
struct PrivacyPolicyView : View {
  Button OpenPrivacyPolicy{this, "OpenPrivacyPolicy"}, AcceptPrivacyPolicy{this, "AcceptPrivacyPolicy"};
};
struct TechnicalWorksView : View {};
