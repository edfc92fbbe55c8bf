// A number on the screen that counts up to its new value instead of jumping there, and waits while nobody sees it or a prize is
// still on its way. One that falls shows it at once.
#pragma once
#include "engine/element/element.h"
#include "engine/number/decimal.h"
#include "engine/scope/scope.h"
#include "engine/time/timers.h"
#include "game/core/rewards/rewards.h"

// Whole numbers are shown in short (12,345K), money with its places.
template <class T>  // BigInteger or Decimal
class ScoreCounter {
 public:
  explicit ScoreCounter(Text& text) : text_(text) {}

  void SetValue(T value);  // at once
  void SetScore(T value);  // about ten steps from what is shown now
  void CatchUp();          // with what nobody was to see

 private:
  static constexpr int kParts = 10;
  static constexpr double kStepSeconds = 0.04;
  void Settle();
  void Step();
  void Show();
  T Display(const T& value) const;  // as exact as a player sees it

  Timers& timers_ = use;
  const CurrencyUtils& money_ = use;
  const UnseenPrizes& unseen_ = use;
  Text& text_;
  T shown_{}, target_{}, latest_{}, interval_{};  // target_: as much of the latest as may be seen
  int shows_ = 0;                                 // how many prizes had been shown when the latest came
  Listening counting_;
};
extern template class ScoreCounter<BigInteger>;
extern template class ScoreCounter<Decimal>;
