// Services of the phone's maker that the game can use where they exist: see device.h.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/signal/listening.h"

struct StoreProduct {
  enum class Type { Consumable, NonConsumable, Subscription };
  std::string id;
  Type type = Type::Consumable;
};
struct StorePrice {
  std::string text, title, description, currency;
  std::string amount;  // in decimal digits
};
struct StorePurchase {
  std::string product;
  std::string transaction;   // tells this purchase from every other
  std::string account;       // whose it is: as Buy has said
  std::string receipt = {};  // the store's own proof; empty where it gives none
};

// Where the player pays with real money.
class Store {
 public:
  virtual ~Store() = default;
  virtual void Start(const std::vector<StoreProduct>& /*products*/) {}
  // Nothing for a product that the store doesn't have.
  virtual const StorePrice* Price(std::string_view /*product*/) const { return nullptr; }
  // For this account, also when somebody else plays by the time it is paid.
  virtual void Buy(std::string_view /*product*/, std::string_view /*account*/) {}
  // The player has what was paid for. Until then the store tells of the purchase again at each start.
  virtual void Confirm(const StorePurchase&) {}

  Listeners<bool> started{"Store"};  // whether it is open
  Listeners<const StorePurchase&> bought{"Store"};
  Listeners<const std::string&, const std::string&> refused{"Store"};  // the product and the reason
};

// Where players tell others what they think of the game.
class Reviews {
 public:
  virtual ~Reviews() = default;
  virtual bool AreThere() const { return false; }
  virtual void Start() {}  // whether the phone then shows anything is its own affair
};

// Advertising films that a player watches for a reward.
class RewardedAds {
 public:
  virtual ~RewardedAds() = default;
  virtual void Start(std::string_view /*app_key*/) {}
  virtual void Load() {}
  virtual bool IsReady() const { return false; }
  virtual void Show() {}

  Listeners<> started{"RewardedAds"};
  Listeners<bool> ready{"RewardedAds"};  // whether there is one to show: told when that changes
  Listeners<> rewarded{"RewardedAds"};
};

struct PlatformIdentity {
  std::string token;  // proves to the game server who signed in
  std::string name, email;
};

// Signing in with the account that the phone knows.
class PlatformSignIn {
 public:
  virtual ~PlatformSignIn() = default;
  virtual void Start() {}
  virtual void SignIn() {}
  virtual void SignOut() {}

  Listeners<bool> started{"PlatformSignIn"};  // whether it can be used
  Listeners<const PlatformIdentity&> signed_in{"PlatformSignIn"};
  Listeners<const std::string&> refused{"PlatformSignIn"};  // the reason; empty when the player changed their mind
};
