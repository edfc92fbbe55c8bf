// Whatever is sold for money:
//
//   row.button = payments_.PriceText(product);                     // "4.99 EUR", once SignalPaymentInitialized was heard
//   listens_ += row.button.OnClick([this, product] { payments_.BuyProduct(product); });
//
// The rest happens by itself, and once: the player pays in the store, the server credits what it keeps, the game hands over the
// rest, and the player sees it. What was paid for and has not arrived does so at the next start.
//
// What there is to buy stands in assets/tables/InAppDatabase.json: `_products` are all that the store knows, `_inappItems` the
// packs in the shop, `_inappStatuses` the memberships. A product's `Resolver` says who knows its contents; the server has one
// line for each (server/store.h):
//
//   const ProductContents kOffers{"NonConsumable", [](Player& player, const InAppProduct& offer) -> std::vector<Reward> { ... }};
//
// When an offer has arrived, SignalPurchaseOfferSuccess names its key.
#pragma once
#include <set>

#include "engine/device/services.h"
#include "engine/record/table.h"
#include "game/core/common/settings.h"
#include "game/core/rewards/claims.h"
#include "game/core/store/requests.h"

class AnalyticsWrapper;
class LocalizationProvider;

struct InAppProduct {
  std::string ProductId;  // as the store calls it
  StoreProduct::Type Type = StoreProduct::Type::Consumable;
  EStoreType StoreType = EStoreType::GooglePlay;
  std::string Resolver;    // "Consumable", "NonConsumable" or "Subscription"
  std::string ProductKey;  // as the game calls it: the key of an offer, or the name of a membership
  Decimal Price;
};
// A product as the shop shows it.
struct InAppItem {
  std::string ProductId;
  EStoreType StoreType = EStoreType::GooglePlay;
  std::string Icon;
  int RewardId = 0;  // in GameRewardsDatabase
  Decimal Price;     // rank points are counted by it
  int Discount = 0;  // percent that come on top
};
struct InAppVo {
  std::vector<InAppProduct> _products;
  std::vector<InAppItem> _inappItems, _inappStatuses;
};
// Only sees what is sold in the store of this build.
class InAppDatabase : public Table<InAppVo> {
 public:
  std::vector<InAppProduct> Get() const;
  std::vector<InAppItem> GetItems() const;
  const std::string& GetProductIdByKey(const std::string& key) const;
  const InAppProduct& GetProductById(const std::string& id) const;
  const InAppItem& GetItemById(const std::string& id) const;
  const InAppItem& GetStatusById(const std::string& id) const;

 private:
  bool IsSold(EStoreType store) const;
  template <class Row>
  std::vector<Row> All(std::vector<Row> rows) const;
  template <class Row>
  const Row& One(const std::vector<Row>& rows, std::string Row::*field, const std::string& value,
                 std::string_view message) const;
  const Table<BuildSettingVo> build_;
};

// Zirn or pennies.
Reward PackOf(const InAppItem& pack, const GameRewardsDatabase& rewards, const SkillsVariablesDatabase& variables);

// The store is open, after each start of a session anew: there are prices now.
struct SignalPaymentInitialized {};
struct SignalPaymentFailInitialized {};
// An offer was paid for, and its contents have been handed over.
struct SignalPurchaseOfferSuccess {
  std::string ProductKey;
};
struct SignalPurchaseArrived {};  // whatever it was
struct SignalBuyVorlOrOffer {};   // it was zirn, or an offer

class PaymentService {
 public:
  void BuyProduct(const std::string& product);
  bool IsOpen() const { return is_open_; }
  // As the store names it; nothing while it is closed, and for what it doesn't have.
  const StorePrice* GetPrice(const std::string& product) const { return is_open_ ? store_.Price(product) : nullptr; }
  std::string PriceText(const std::string& product) const;

  void OnScopeStart();

 private:
  void Collect(const StorePurchase& purchase);
  bool IsVorlOrOffer(const InAppProduct& product) const;
  void Arrive(const StorePurchase& purchase, const CollectOrderValue& order);

  Store& store_ = use;
  WebSockets& server_ = use;
  Paying& paying_ = use;
  Claims& claims_ = use;
  Rewards& rewards_ = use;
  SignalBus& signals_ = use;
  Timers& timers_ = use;
  const InAppDatabase& catalogue_ = use;
  const GameRewardsDatabase& contents_ = use;
  const AnalyticsWrapper& analytics_ = use;
  const LocalizationProvider& texts_ = use;
  bool is_open_ = false;
  std::string wanted_;                // the product that the player is paying for
  std::set<std::string> collecting_;  // orders that the store has told of
  Listenings listens_, asked_;
};
