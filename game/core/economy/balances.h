// What the player owns. One entity for each kind of money; the hard currency is reported by the server in seven parts, from
// which the balances that the game shows and spends are added up.
#pragma once
#include "engine/entity/systems.h"
#include "engine/record/table.h"
#include "engine/scope/scope.h"
#include "engine/signal/signal_bus.h"
#include "game/core/economy/currency.h"
#include "game/core/profile/profile.h"

enum class EHardCurrencyType { Hard = 0, PHard = 1, WHard = 2, PwHard = 3, BHard = 4, Usdt = 5, WUsdt = 6 };
constexpr int kHardCurrencyTypes = 7;

struct CurrencyType : Value<ECurrencyType> {};
struct CurrencySubtype : Value<EHardCurrencyType> {};
struct CurrencyAmount : Value<BigInteger> {};         // coins, notes: whole things
struct FractionalCurrencyAmount : Value<Decimal> {};  // hard currency
struct CurrencyContext : Context<CurrencyContext, Destroyed, CurrencyAmount, Key<CurrencySubtype>, Key<CurrencyType>,
                                 FractionalCurrencyAmount> {};
using CurrencyEntity = Entity<CurrencyContext>;

struct DefaultCurrencyValueVo {
  ECurrencyType CurrencyType = ECurrencyType::Soft;
  int Value = 0;
};
struct HardSettingsVo {
  EHardCurrencyType CurrencyType = EHardCurrencyType::Hard;
  std::string Key;  // what the server calls this part of the hard currency
};
struct HardCurrencyKeysVo {
  EHardCurrencyType currentHardCurrencyType = EHardCurrencyType::Hard;  // which this build shows: Hard or Usdt
  std::vector<HardSettingsVo> settings;
};

struct SignalEarnScience {
  std::int64_t Value = 0;
};
struct SignalSpendScience {
  std::int64_t Value = 0;
};
struct SignalEarnHard {};
struct SignalHardCurrencySpend {
  Decimal HardCurrencySpend;
};
struct SignalBalanceWithRoundingUpdate {};  // the total of the hard currency was added up anew
struct SignalGetUsdtBalance {};

struct BalancesWithRoundingValue;

class CurrencyService {
 public:
  CurrencyService();
  void OnScopeStart();
  CurrencyEntity& GetCurrency(ECurrencyType type) const;
  CurrencyEntity& GetSubcurrency(EHardCurrencyType type) const;
  const BigInteger& Amount(ECurrencyType type) const { return GetCurrency(type).Get<CurrencyAmount>(); }
  // The part of this price in coins that the player has, 0 to 1.
  float Saved(const BigInteger& price) const;
  // Creates the balance when there is none yet.
  void SetCurrency(ECurrencyType type, const BigInteger& value);
  void SetCurrency(ECurrencyType type, const Decimal& value);

  void Addition(const CurrencyVo& currency);
  void Addition(const FractionalCurrency& currency);
  // Callers ask IsCanBuy first: nothing here keeps a balance above zero.
  void Substraction(const CurrencyVo& currency);
  void Substraction(const FractionalCurrency& currency);
  bool IsCanBuy(const CurrencyVo& price) const;
  bool IsCanBuy(const FractionalCurrency& price) const;

 private:
  CurrencyEntity& Balance(ECurrencyType type);
  void Take(const BalancesWithRoundingValue& balances);
  // Keeps the balance `sum` at the total of `parts`, and calls `then` after each update.
  void Derive(std::string_view system, ECurrencyType sum, std::vector<ECurrencyType> parts, std::function<void()> then);

  CurrencyContext& currencies_ = use;
  PlayerProfileContext& profile_ = use;
  const Table<DefaultCurrencyValueVo>& defaults_ = use;
  const Table<HardCurrencyKeysVo>& keys_ = use;
  Systems& systems_ = use;
  SignalBus& signals_ = use;
  Listenings listens_;
};
