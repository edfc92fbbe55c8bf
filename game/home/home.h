// What other features bring to the home screen, and ask of it.
#pragma once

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
