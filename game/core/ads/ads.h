// Ads: films that players watch for a reward.
//
//   ads_.ShowFilm([this] { Give(); });
//
// At most once. Which way a screen offers says IAdsStateListener.
#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "engine/entity/context.h"
#include "engine/record/table.h"
#include "game/core/analytics/analytics.h"

// How a player gets the better one of two rewards.
enum class EAdsState {
  Active = 0,      // by watching a film
  NotActive = 1,   // for hard currency, as there are no films
  OfferActive = 2  // at once: the player has bought the films off
};
struct AdsState : Value<EAdsState> {};  // follows from the four below
struct AdsActive : Value<bool> {};      // the server has films for this player
struct AdsReady : Value<bool> {};       // so has the outside network
struct AdsBlock : Value<bool> {};       // nobody holds the device in their hand
struct AdsOffer : Value<bool> {};       // the player has bought OfferActive
struct AdvertisementContext
    : Context<AdvertisementContext, Destroyed, AdsActive, AdsBlock, AdsOffer, AdsReady, AdsState> {};

// Told when the game begins, and after each change.
struct IAdsStateListener {
  virtual ~IAdsStateListener() = default;
  virtual void SetAdsState(EAdsState state) = 0;
};

struct IAdsProvider {
  virtual ~IAdsProvider() = default;
  // `on_error`: there was none to show.
  virtual void ShowRewardedAd(std::function<void()> on_reward, std::function<void()> on_error) = 0;
  // Who was ready to watch gets the reward also when there was no film. `seen`: there was one.
  void ShowFilm(const std::function<void()>& reward, const std::function<void()>& seen = {}) {
    const auto both = [reward, seen] {
      reward();
      if (seen) seen();
    };
    ShowRewardedAd(both, reward);
  }
};

// Where a film was asked for, as the analytics know it: "game.ufo" is {"game": "ufo"}.
struct AdPlace {
  std::string_view Place;
  bool operator==(const AdPlace&) const = default;
  EventParameters GetEvent() const;
};
namespace AdPlaces {
inline constexpr AdPlace ZirnEarnings{"zirnearnings.video"}, UpgradeUnit{"game.upgrade"},
    OfflineEarning{"game.offlineearning"}, SpeedBoost{"game.speedboost"}, BuyFreeUnit{"game.shopbuy"},
    ZivBonus{"game.ufo"}, Spin{"game.spin"};
}

// Asks first whether the player wants to see a film now. Who doesn't want to gets no reward.
struct SignalAskForFilm {
  std::function<void()> Reward;
};

// Players who see many films are offered to buy them off.
struct SignalGetAdsOffer {};

enum class EAdvertisementType { Test = 0, Production = 1 };
struct AdvertisementVo {
  EAdvertisementType Type = EAdvertisementType::Test;
  std::string MediationAppKey;      // by which the outside network knows the game
  int FreeUnitsAmountToShowAd = 0;  // so many free units, then one for a film
};
struct AdvertisementSettingsVo {
  EAdvertisementType AdvertisementType = EAdvertisementType::Test;
  std::vector<AdvertisementVo> AdvertisementsData;
  const AdvertisementVo& Current() const;
};
