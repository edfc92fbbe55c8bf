#pragma once
#include "engine/element/list.h"

struct EventsItemView : View {
  Button open{this, "open"};  // with its poster and its name
  Text state{this, "state"}, timer{this, "timer"};
  Number style{this, "style"};  // an EEventStyleButton
  Toggle lock{this, "lock"};
};
struct EventsView : View {
  List<EventsItemView> events{this, "events"};
};
