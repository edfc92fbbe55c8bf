// What other features bring to the home screen, and ask of it.
#pragma once
#include <string>

class Scope;

// Told whenever the home screen comes and goes.
struct IHomeListener {
  virtual ~IHomeListener() = default;
  virtual void OnShow() = 0;
  virtual void OnHide() = 0;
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
