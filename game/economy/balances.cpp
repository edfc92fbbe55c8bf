#include "game/economy/balances.h"

#include "engine/record/describe.h"
#include "game/app/feature.h"
#include "game/common/contexts.h"
#include "game/runway/runway.h"

RECORD(DefaultCurrencyValueVo, CurrencyType, Value)
TABLE(DefaultCurrencyValueVo, "DefaultCurrencyValuesDatabase")
RECORD(HardSettingsVo, CurrencyType, Key)
TABLE(HardSettingsVo, "HardCurrencyKeysDatabase")

using Hard = EHardCurrencyType;
using Kind = ECurrencyType;

// Each balance that is made of others is added up again when one of those was set, also to the same value: what the server
// reports replaces whatever was added here in between.
CurrencyService::CurrencyService() {
  systems_.Start("CurrencyInitializeSystem", [this] {
    for (const auto& start : defaults_.Rows()) SetCurrency(start.CurrencyType, BigInteger(start.Value));
    for (const Kind sum : {Kind::UsdtGame, Kind::UsdtWallet, Kind::UsdtTotal, Kind::Game, Kind::Wallet, Kind::Total}) {
      SetCurrency(sum, Decimal());
    }
    for (int type = 0; type < kHardCurrencyTypes; ++type) {
      currencies_.Create().Add<CurrencySubtype>(static_cast<Hard>(type)).Add<FractionalCurrencyAmount>(Decimal());
    }
  });
  const auto part = [](std::initializer_list<Hard> types) {
    return [types = std::vector(types)](const CurrencyEntity& e) {
      return e.Has<CurrencySubtype>() && std::find(types.begin(), types.end(), e.Get<CurrencySubtype>()) != types.end();
    };
  };
  const auto main = [](Kind a, Kind b) {
    return [=](const CurrencyEntity& e) { return e.Has<CurrencyType>() && (e.Get<CurrencyType>() == a || e.Get<CurrencyType>() == b); };
  };
  Derive("UsdtTotalBalanceAddedSystem", Kind::UsdtTotal, main(Kind::UsdtGame, Kind::UsdtWallet),
         [this] { return Main(Kind::UsdtGame) + Main(Kind::UsdtWallet); }, [this] { signals_.Fire(SignalGetUsdtBalance{}); });
  Derive("UsdtWalletBalanceAddedSystem", Kind::UsdtWallet, part({Hard::WUsdt}), [this] { return Part(Hard::WUsdt); });
  Derive("UsdtBalanceAddedSystem", Kind::UsdtGame, part({Hard::Usdt}), [this] { return Part(Hard::Usdt); });
  Derive("GameBalanceAddedSystem", Kind::Game, part({Hard::Hard, Hard::PHard, Hard::BHard}),
         [this] { return Part(Hard::Hard) + Part(Hard::PHard) + Part(Hard::BHard); });
  Derive("WalletBalanceAddedSystem", Kind::Wallet, part({Hard::WHard, Hard::PwHard}),
         [this] { return Part(Hard::WHard) + Part(Hard::PwHard); });
  Derive("TotalBalanceAddedSystem", Kind::Total, main(Kind::Game, Kind::Wallet), [this] { return Main(Kind::Game) + Main(Kind::Wallet); },
         [this] { signals_.Fire(SignalBalanceWithRoundingUpdate{}); });
}

void CurrencyService::Derive(std::string_view system, Kind output, std::function<bool(const CurrencyEntity&)> feeds,
                             std::function<Decimal()> sum, std::function<void()> then) {
  systems_.Changed<FractionalCurrencyAmount>(currencies_, system, [=, this](std::vector<CurrencyEntity*>& changed) {
    if (std::none_of(changed.begin(), changed.end(), [&](auto* e) { return feeds(*e); })) return;
    SetCurrency(output, sum());
    if (then) then();
  });
}

Decimal CurrencyService::Main(Kind type) const {
  const CurrencyEntity* found = currencies_.Find<CurrencyType>(type);
  return found ? found->Get<FractionalCurrencyAmount>() : Decimal();
}

CurrencyEntity& CurrencyService::GetCurrency(Kind type) const {
  if (CurrencyEntity* found = currencies_.Find<CurrencyType>(type)) return *found;
  throw std::out_of_range("[CurrencyService] Not found currency with type: " + std::to_string(static_cast<int>(type)));
}

void CurrencyService::Addition(const CurrencyVo& currency) {
  CurrencyEntity& balance = GetCurrency(currency.Type);
  balance.Replace<CurrencyAmount>(balance.Get<CurrencyAmount>() + currency.Value);
  if (currency.Type == Kind::Soft) {
    profile_.Replace<TotalEarningSoftCurrency>(profile_.Get<TotalEarningSoftCurrency>() + currency.Value);
  }
  if (currency.Type == Kind::Science) signals_.Fire(SignalEarnScience{currency.Value.ToInt64()});
}

void CurrencyService::Addition(const FractionalCurrency& currency) {
  CurrencyEntity& balance = GetCurrency(currency.Type);
  balance.Replace<FractionalCurrencyAmount>(balance.Get<FractionalCurrencyAmount>() + currency.Value);
  if (currency.Type == Kind::Game) signals_.Fire(SignalEarnHard{});
}

void CurrencyService::Substraction(const CurrencyVo& currency) {
  CurrencyEntity& balance = GetCurrency(currency.Type);
  balance.Replace<CurrencyAmount>(balance.Get<CurrencyAmount>() - currency.Value);
  if (currency.Type == Kind::Science) signals_.Fire(SignalSpendScience{currency.Value.ToInt64()});
}

void CurrencyService::Substraction(const FractionalCurrency& currency) {
  CurrencyEntity& balance = GetCurrency(currency.Type);
  balance.Replace<FractionalCurrencyAmount>(balance.Get<FractionalCurrencyAmount>() - currency.Value);
  signals_.Fire(SignalHardCurrencySpend{currency.Value});
}

void CurrencyService::SetTicker(std::string_view ticker, const Decimal& amount) {
  const HardSettingsVo* known = keys_.Find(&HardSettingsVo::Key, std::string(ticker));
  if (known) currencies_.Find<CurrencySubtype>(known->CurrencyType)->Replace<FractionalCurrencyAmount>(amount);
}

namespace {
// Laps pay coins, and so does a new level.
class Earnings {
 public:
  void OnScopeStart() {
    listens_ += signals_.On<SignalItemProfit>([this](const SignalItemProfit& lap) { Earn(lap.Reward); });
    listens_ += signals_.On<SignalLevelUp>([this](const SignalLevelUp& up) {
      if (!up.LevelModel.Reward.empty()) Earn(BigInteger::Parse(up.LevelModel.Reward));
    });
  }

 private:
  void Earn(const BigInteger& coins) { currencies_.Addition(CurrencyVo{Kind::Soft, coins}); }
  CurrencyService& currencies_ = use;
  SignalBus& signals_ = use;
  Listenings listens_;
};

const Feature kEconomy{"economy",
                       [](Scope& project) {
                         BindContext<CurrencyContext>(project, "CurrencyEventSystems");
                         project.Bind<Table<DefaultCurrencyValueVo>>();
                         project.Bind<Table<HardSettingsVo>>();
                         project.Bind<CurrencyService>();
                       },
                       [](Scope& game) { game.Bind<Earnings>(); }, -40};
}  // namespace
