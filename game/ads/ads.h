#pragma once
#include <functional>

// Shows a film that the player watches for a reward. `on_error`: there was none to show.
struct IAdsProvider {
  virtual ~IAdsProvider() = default;
  virtual void ShowRewardedAd(std::function<void()> on_reward, std::function<void()> on_error) = 0;
};
