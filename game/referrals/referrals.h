// Referrals: whoever comes by the player's invitation brings the player something.
//
//   signals_.Fire(SignalShareInSocialNetwork{SocialNetworkType::WhatsApp});    // its page opens, with the link in it
#pragma once

enum class SocialNetworkType { Twitter, Facebook, WhatsApp, None };  // None: whatever the device offers
struct SignalShareInSocialNetwork {
  SocialNetworkType Network = SocialNetworkType::None;
};
