#include "game/hud/currency_observer.h"

#include <algorithm>

#include "game/core/economy/balances.h"

template <class T>
void CurrencyObserver<T>::Link() {
  using Amount = std::conditional_t<std::is_same_v<T, Decimal>, FractionalCurrencyAmount, CurrencyAmount>;
  CurrencyEntity& balance = currencies_.GetCurrency(type_);
  changes_ = balance.OnAdded<Amount>([this](const T& amount) {
    if constexpr (std::is_same_v<T, BigInteger>) {
      if (type_ == ECurrencyType::Soft) return counter_.SetScore(std::max(amount - unseen_.Fares, BigInteger(0)));
    }
    counter_.SetScore(amount);
  });
  counter_.SetValue(balance.Get<Amount>());  // the first balance is shown at once
}
template class CurrencyObserver<BigInteger>;
template class CurrencyObserver<Decimal>;
