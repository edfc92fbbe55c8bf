// Ads: films that players watch for a reward.
//
//   ads_.ShowFilm([this] { Give(); });
//
// The reward is given at most once. IAdsStateListener tells a screen which way to the reward to offer.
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
struct AdsBlock : Value<bool> {};       // the device lies still, so no player would see a film
struct AdsOffer : Value<bool> {};       // the player has bought the films off
struct AdvertisementContext
    : Context<AdvertisementContext, Destroyed, AdsActive, AdsBlock, AdsOffer, AdsReady, AdsState> {};

// Hears the state when the game begins, and after each change.
struct IAdsStateListener {
  virtual ~IAdsStateListener() = default;
  virtual void SetAdsState(EAdsState state) = 0;
};

struct IAdsProvider {
  virtual ~IAdsProvider() = default;
  // `on_error` is called when there is no film to show.
  virtual void ShowRewardedAd(std::function<void()> on_reward, std::function<void()> on_error) = 0;
  // Gives the reward also when there is no film, as the player was ready to watch. `seen` is called only after a film.
  void ShowFilm(const std::function<void()>& reward, const std::function<void()>& seen = {}) {
    const auto both = [reward, seen] {
      reward();
      if (seen) seen();
    };
    ShowRewardedAd(both, reward);
  }
};

// The place in the game that offers a film, as the analytics name it: "game.ufo" is {"game": "ufo"}.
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

// Asks whether the player wants to see a film now, and gives the reward only if so.
struct SignalAskForFilm {
  std::function<void()> Reward;
};

// Players who see many films are offered to buy them off.
struct SignalGetAdsOffer {};

enum class EAdvertisementType { Test = 0, Production = 1 };
struct AdvertisementVo {
  EAdvertisementType Type = EAdvertisementType::Test;
  std::string MediationAppKey;      // the key of the game at the outside network
  int FreeUnitsAmountToShowAd = 0;  // free units from the shop before one costs a film
};
struct AdvertisementSettingsVo {
  EAdvertisementType AdvertisementType = EAdvertisementType::Test;
  std::vector<AdvertisementVo> AdvertisementsData;
  const AdvertisementVo& Current() const;
};
