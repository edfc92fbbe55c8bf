// Who the player is and how far they have come. One entity carries all of it, so everybody reads and writes it through the
// context: profile_.Get<PlayerLevel>().
#pragma once
#include <string>

#include "engine/entity/context.h"
#include "engine/number/big_integer.h"
#include "engine/record/table.h"
#include "engine/scope/scope.h"
#include "engine/signal/signal_bus.h"
#include "game/core/common/components.h"

struct PlayerProfile : Flag {};  // marks the entity
struct Authorized : Flag {};     // signed in to an account
struct Email : Value<std::string> {};
struct Nick : Value<std::string> {};
struct NewAccountForDevice : Flag {};  // the server knows this device under another account than the last time
struct LocationLevel : Value<int> {};
struct LocationMultiplier : Value<int> {};
struct MembershipId : Value<int> {};
struct MembershipEnd : Value<std::int64_t> {};  // unix milliseconds, by the server's clock; 0: never
struct PlayerExperience : Value<BigInteger> {};
struct PlayerLevel : Value<int> {};
struct ReferralCode : Value<std::string> {};
struct ReferralLink : Value<std::string> {};
struct SpinFreeCount : Value<int> {};
struct TotalEarningSoftCurrency : Value<BigInteger> {};

// MaxUnitLevel is the highest unit that the player ever merged.
struct PlayerProfileContext
    : Context<PlayerProfileContext, Destroyed, Email, Authorized, NewAccountForDevice, PlayerProfile, LocationLevel,
              LocationMultiplier, MaxUnitLevel, MembershipEnd, MembershipId, Nick, PlayerExperience, PlayerLevel,
              ReferralCode, ReferralLink, SpinFreeCount, TotalEarningSoftCurrency> {};
using PlayerProfileEntity = Entity<PlayerProfileContext>;

// Without an address nobody finds this player again on another device. A guest may pay all the same, where the server lets
// them: that is what Authorized says.
bool IsGuest(const PlayerProfileContext& profile);

// A profile as a new player has it.
PlayerProfileEntity& CreatePlayerProfile(PlayerProfileContext& profile);

// Told in the frame after the level was set, also when it stays the same.
struct IPlayerLevelListener {
  virtual ~IPlayerLevelListener() = default;
  virtual void OnPlayerLevelUpdate(int level) = 0;
};

// Screens that show the profile read it first when this is called, as the session begins.
struct IPlayerProfileListener {
  virtual ~IPlayerProfileListener() = default;
  virtual void Init(PlayerProfileContext& profile) = 0;
};

struct LevelModel {
  std::string Experience = "0";  // what it takes in all to reach this level
  int Level = 0;
  std::string Reward;  // coins; empty for none
  BigInteger Threshold() const;
};

struct SignalAddExperience {
  std::int64_t Experience = 0;
};
struct SignalLevelUp {
  ::LevelModel LevelModel;
  int PreviousLevel = 0;
};

struct SignalNewUnitLevel {
  int Level = 0;  // of the best unit that the player ever merged
};

// Turns experience into levels.
class PlayerLevelService {
 public:
  // Sets the level that the profile's experience amounts to.
  void UpdateLevel();
  // How much of the way to the next level is done, 0 to 1; 1 on the last level.
  float GetLevelProgress() const;
  void OnScopeStart();

 private:
  void AddExperience(std::int64_t experience);
  PlayerProfileContext& profile_ = use;
  const Table<LevelModel>& levels_ = use;
  SignalBus& signals_ = use;
  LevelModel level_{"0", 0, ""}, next_{"1", 0, ""};  // equal levels: nothing is counted before the first update
  Listenings listens_;
};

// A nickname as others see it: without the number behind its "#", and never longer than a line.
std::string ShownNickname(std::string_view nickname);
