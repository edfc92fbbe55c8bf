#pragma once
#include "game/core/economy/balances.h"
#include "game/hud/score_counter.h"

// Shows a balance and follows it. A member of a controller, which calls Link when the session starts:
//
//   CurrencyObserverView coins_{view_.softCurrency, ECurrencyType::Soft};
template <class Amount>
class CurrencyObserver {
 public:
  CurrencyObserver(Text& text, ECurrencyType type) : type_(type), counter_(text) {}
  void Link() {
    CurrencyEntity& balance = currencies_.GetCurrency(type_);
    changes_ = balance.OnAdded<Amount>([this](const Number& amount) { counter_.SetScore(amount); });
    counter_.SetScore(balance.Get<Amount>());
  }

  void CatchUp() { counter_.CatchUp(); }

 private:
  using Number = ValueType<Amount>;
  CurrencyService& currencies_ = use;
  ECurrencyType type_;
  ScoreCounter<Number> counter_;
  Listening changes_;
};
using CurrencyObserverView = CurrencyObserver<CurrencyAmount>;                      // coins, notes
using FractionalCurrencyObserverView = CurrencyObserver<FractionalCurrencyAmount>;  // hard currency
