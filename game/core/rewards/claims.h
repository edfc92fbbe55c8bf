// What the server pays: each reward arrives once, and is shown. An answer that was lost costs nobody anything: what the server
// keeps is in the next balance, and the game hands over the rest at the latest at its next start.
//
//   claims_.Claim(CompleteTask{.taskId = 3});                      // the player collects what they have earned
//
//   listens_ += OnSuccess<SignalOnStreakReward>(signals_, [this](const StreakRewardValue& today) {
//     claims_.Take(today.receipt);                                 // the server pays by itself
//   });
//
// Request and answer have a member `Receipt receipt`, in their records too. The server fills in that of the answer
// (server/rewards.h):
//
//   done.receipt = Pay(player, {{ERewardType::Hard_Currency, 10}, {ERewardType::Soft_Currency, 300}});
#pragma once
#include "game/core/net/web_sockets.h"
#include "game/core/paying/paying.h"
#include "game/core/rewards/rewards.h"

class VibrationService;

class Claims {
 public:
  // Behind a press: the player waits for the answer. A guest is asked to sign in instead: false.
  template <class R>
  bool Claim(R request) {
    if (!Begin()) return false;
    request.receipt = NewReceipt();
    asked_ += server_.Ask(std::move(request), [this](const Replied<R>& reply) {
      if (reply.IsSuccess()) Take(reply.Value.receipt);
    });
    return true;
  }
  // For a request that is sent in another way.
  Receipt NewReceipt() { return paying_.NewReceipt(kRewardPlace); }

  // Gives and shows what the server has paid.
  void Take(const Receipt& receipt) { rewards_.Show(Give(receipt)); }
  // For a screen that shows it in its own way. Nothing, when it has arrived before: so whoever hears the answer to a claim may
  // call this, and no other window opens.
  std::vector<Prize> Give(const Receipt& receipt);

  void OnScopeStart();

 private:
  bool Begin();
  std::vector<Prize> GiveAll(const std::vector<Reward>& rewards);

  WebSockets& server_ = use;
  Paying& paying_ = use;
  Rewards& rewards_ = use;
  VibrationService& vibration_ = use;
  bool is_answer_ = false;     // what arrives was paid just now: balances don't have it yet
  std::vector<Prize> prizes_;  // of that
  Listening goods_;
  Listenings asked_;
};
