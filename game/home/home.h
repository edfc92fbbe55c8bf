// What other features bring to the home screen, and ask of it.
#pragma once
#include <string>

#include "game/core/windows/notification_dot.h"
#include "game/core/windows/panels.h"

// A sign beside the board that leads to a part of the game. Until that has opened, it wears a padlock. The home screen has a
// row for each of its own; what comes and goes, such as an offer, hangs up its own (game/core/windows/panels.h):
//
//   class OfferSign : public HomeSign {                    // or a Panel<EHomeSide, ...> with a view of its own
//    public:
//     OfferSign() : HomeSign(EHomeSide::Left) {}
//     void OnScopeStart() { view_.button.SetPicture("tag"); ... }
//   };
//   BindPanel<OfferSign>(game);
struct HomeButtonView : View {
  using View::View;
  Button button{this, "button"};
  Image lock{this, "lock"};
  NotificationDot notification{this, "notification"};
  Text time{this, "time"}, mergeTime{this, "mergeTime"};  // how long a boost still lasts, and tidy hands
};
enum class EHomeSide { Left, Right };
class HomeSign : public Panel<EHomeSide, HomeButtonView> {
 protected:
  explicit HomeSign(EHomeSide side) : Panel(side) {
    view_.lock.SetActive(false);
    view_.mergeTime.SetActive(false);
  }
};

// How long boosts still last, in seconds. 0: there is none.
struct IBoostTimes {
  virtual ~IBoostTimes() = default;
  virtual float SpeedBoostLeft() const = 0;
  virtual float TemporaryAutoMergeLeft() const = 0;
};

struct IHomeController {
  virtual ~IHomeController() = default;
  // The slot machine can be improved now.
  virtual void SetSlotMachineNotification(bool ready) = 0;
};

// --- playing without a player

// Elements by their paths. Without `to` it is a tap, without `from` there is nothing to do but wait.
struct FingerMove {
  std::string from, to;
};
// Plays as somebody patient would: opens boxes, merges, sends the best to the runway, buys when there is money. For trials of
// the whole game, which move the finger as this says.
FingerMove NextPatientMove(Scope& game);
