// Dr Lull's notes are sold in packs: in the store, and wherever somebody is short of them.
#pragma once
#include "game/core/paying/paying.h"

class LocalizationProvider;

struct ScienceExchangeVo {
  std::string Key;
  int Price = 0, ScienceReward = 0;
  std::string Icon;
};

class SciencePurchaseService {
 public:
  void OnScopeStart();
  // The pack of this name.
  void BuyScience(const std::string& key);

 private:
  Paying& paying_ = use;
  CurrencyService& currencies_ = use;
  const Table<ScienceExchangeVo>& packs_ = use;
  const LocalizationProvider& texts_ = use;
  SignalBus& signals_ = use;
  Listening bought_;
};
