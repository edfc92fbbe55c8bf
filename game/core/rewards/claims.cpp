#include "game/core/rewards/claims.h"

#include "engine/log.h"
#include "game/core/app/feature.h"
#include "game/core/sound/sounds.h"

namespace {
constexpr const char* kCollect = "collect";  // the question that the player waits for
}  // namespace

void Claims::OnScopeStart() {
  goods_ = paying_.Deliver<std::vector<Reward>>(kRewardPlace, [this](std::vector<Reward> rewards) {
    // At a start the balances from the server already have all rewards that it keeps.
    if (!is_answer_) std::erase_if(rewards, [](const Reward& one) { return one.IsKept; });
    std::vector<Prize> prizes = GiveAll(rewards);
    if (is_answer_) {
      prizes_ = std::move(prizes);
      given_ = std::move(rewards);
    } else {
      rewards_.Show(std::move(prizes));
    }
  });
}

bool Claims::Begin() {
  if (!paying_.SignInCheck()) return false;
  vibration_.StartVibration(EVibrationType::Short);
  return true;
}

std::vector<Prize> Claims::Give(const Receipt& receipt) {
  is_answer_ = true;
  paying_.Arrive({receipt.Id, std::string(kRewardPlace.Place), receipt.Goods});
  is_answer_ = false;
  return std::exchange(prizes_, {});
}

// Gives all rewards or none: if only a later version of the game can give one, all wait for that version.
std::vector<Prize> Claims::GiveAll(const std::vector<Reward>& rewards) {
  for (const Reward& reward : rewards) {
    if (!rewards_.CanGive(reward)) throw std::out_of_range("[Claims] nobody can give " + NameOf(reward.Type));
  }
  std::vector<Prize> prizes;
  for (const Reward& reward : rewards) Guarded("Claims", [&] { prizes.push_back(rewards_.Give(reward)); });
  return prizes;
}

void Claims::Pause(double seconds) {
  ++open_;
  pressed_ = clock_.Steady();
  Collecting.Set(true);
  pause_ = timers_.After(seconds, [this] {
    pause_ = {};
    open_ ? signals_.Fire(SignalOpenWaiting{kCollect}) : Reveal();
  });
}

void Claims::Add(const Receipt& receipt) {
  given_.clear();
  const int prizes = static_cast<int>(Give(receipt).size());
  hidden_ += prizes;
  unseen_.Count += prizes;  // the balances hide them until the window opens
  for (const Reward& reward : std::exchange(given_, {})) AddUp(collected_, reward);
}

void Claims::Answered() {
  if (--open_ || pause_) return;
  signals_.Fire(SignalCloseWaiting{kCollect});
  Reveal();
}

void Claims::Reveal() {
  pause_ = {};
  Collecting.Set(false);
  if (!hidden_) return;
  std::vector<Prize> prizes;
  for (const Reward& reward : std::exchange(collected_, {})) prizes.push_back(rewards_.Look(reward));
  rewards_.Show(std::move(prizes));
  unseen_.HaveSeen(std::exchange(hidden_, 0));
}

namespace {
const Feature kClaims{"claims", nullptr, [](Scope& game) { game.Bind<Claims>(); }};
}  // namespace
