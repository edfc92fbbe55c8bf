#include "game/hud/currency_observer.h"

#include "game/core/economy/balances.h"

template <class T>
void CurrencyObserver<T>::Link() {
  using Amount = std::conditional_t<std::is_same_v<T, Decimal>, FractionalCurrencyAmount, CurrencyAmount>;
  CurrencyEntity& balance = currencies_.GetCurrency(type_);
  changes_ = balance.OnAdded<Amount>([this](const T& amount) { counter_.SetScore(amount); });
  if constexpr (std::is_same_v<T, Decimal>) {  // before the balance tells both: what it won is still hidden
    spent_ = signals_.On<SignalHardCurrencySpend>(
        [this](const SignalHardCurrencySpend& spent) { counter_.Pay(spent.HardCurrencySpend); });
  }
  const auto show = [this, &balance] { counter_.SetValue(balance.Get<Amount>()); };
  show();
  begun_ = timers_.NextFrame(show);  // what was saved is shown at once, also behind a prize that comes with the start
}
template class CurrencyObserver<BigInteger>;
template class CurrencyObserver<Decimal>;
