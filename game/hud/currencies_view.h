// The bar at the top of most screens.
#pragma once
#include "game/core/windows/notification_dot.h"

struct AllCurrenciesScoreView : View {
  View profileContainer{this, "profileContainer"};
  Button profileButton{&profileContainer, "profileButton"};
  NotificationDot notification{&profileContainer, "notification"};
  Text playerLevel{&profileContainer, "playerLevel"}, levelPercentage{&profileContainer, "levelPercentage"};
  Slider experience{&profileContainer, "experience"};

  View scienceContainer{this, "scienceContainer"};
  Text softCurrency{&scienceContainer, "softCurrency"}, scienceCurrency{&scienceContainer, "scienceCurrency"};
  Button buyScience{&scienceContainer, "buyScience"};

  View streakFreezeContainer{this, "streakFreezeContainer"};
  Text streakFreezeCurrency{&streakFreezeContainer, "streakFreezeCurrency"};

  View statusContainer{this, "statusContainer"};
  Button buyStatus{&statusContainer, "buyStatus"};  // its picture and caption are those of the membership

  Text hardCurrency{this, "hardCurrency"};
  Button buyHard{this, "buyHard"};
};
