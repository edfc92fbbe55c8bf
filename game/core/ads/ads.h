// Films that players watch for a reward.
#pragma once
#include <functional>

#include "engine/entity/context.h"

// What a screen offers beside its free way.
enum class EAdsState {
  Active = 0,      // the same for a film
  NotActive = 1,   // there are no films: it costs hard currency
  OfferActive = 2  // the player has bought all rewards without the films
};
struct AdsState : Value<EAdsState> {};
struct AdvertisementContext : Context<AdvertisementContext, Destroyed, AdsState> {};

// Told when the game begins, and after each change.
struct IAdsStateListener {
  virtual ~IAdsStateListener() = default;
  virtual void SetAdsState(EAdsState state) = 0;
};

struct IAdsProvider {
  virtual ~IAdsProvider() = default;
  // `on_error`: there was none to show.
  virtual void ShowRewardedAd(std::function<void()> on_reward, std::function<void()> on_error) = 0;
};
