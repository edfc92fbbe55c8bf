// Offline earnings: what the runners earn while nobody plays, or when a skill leaps over some hours.
#pragma once
#include "engine/time/observable.h"
#include "game/core/paying/paying.h"
#include "game/core/skills/skills.h"
#include "game/core/time/passing.h"
#include "game/runway/runway.h"

class CurrencyService;
struct UnitShopContext;

struct TimeTravelVariables {
  int Seconds = 0;
};
struct TimeTravelOfferVariables {
  int Hours = 0;
};

struct OfflineEarningVo {
  int MinOfflineTime = 0, MaxOfflineTime = 0;  // seconds: nobody is paid for less, or for more
  int MultiplyAds = 1, MultiplyHard = 1;       // for a film, and for HardCost
  int HardCost = 0;
};

class OfflineEarningService {
 public:
  // The coins of so many seconds, from now on or from an earlier moment of the server's clock. What runs out meanwhile ends
  // on the way, and its part of the income with it.
  BigInteger FastForward(std::int64_t seconds) { return FastForward(seconds, time_.NetworkTimeS.Get()); }
  BigInteger FastForward(std::int64_t seconds, std::int64_t from);
  // What those on the runway bring at this place by themselves, whatever helps them just now. Nothing ends.
  BigInteger CalculateOfflineReward(std::int64_t seconds);
  // Of hours that are sold: nothing ends, and those whose runway is empty get something, too.
  BigInteger GetOffersTimeWrap(int hours) const;

 private:
  BigInteger Paid(const BigDecimal& earned);
  std::vector<IPassingEffects*> effects_ = use;
  const TimeProvider& time_ = use;
  WorkingUnitService& runway_ = use;
  UnitShopContext& shop_ = use;
  BonusTobbService& bonuses_ = use;
  ParameterService& parameters_ = use;
  const PlayerProfileContext& profile_ = use;
};

enum class OfflineEarningType { None = 0, Ads = 1, Hard = 2 };  // how the player takes it

struct SignalEarnOfflineEarnings {};  // the player has taken them
struct SignalOfflineEarningsAppNotification {
  int MaxOfflineTime = 0;  // seconds until there is nothing more to earn: the player may like to know
};

// The night shift. An absence is any time without a frame: the game was closed, killed or out of sight, or the machine
// slept. Each counts once, and what it brought waits here, and in the save, until the player takes it.
class OfflineEarningManager {
 public:
  Observable<BigInteger> OfflineEarnings;
  std::int64_t Away() const { return away_; }  // seconds that they are for
  bool WasCut() const { return cut_; }         // one of these absences was longer than what is paid

  // The player takes them, once, however often this is called. Hard: when the server has agreed.
  void ConfirmEarning(OfflineEarningType type);

  void OnScopeStart();
  void OnTick();

 private:
  friend class OfflineKeeper;
  void Pay(const BigInteger& amount, int times);
  OfflineEarningService& service_ = use;
  const TimeProvider& time_ = use;
  const Table<OfflineEarningVo>& settings_ = use;
  const WorkingUnitContext& runners_ = use;
  CurrencyService& currencies_ = use;
  Paying& paying_ = use;
  Requests& requests_ = use;
  SignalBus& signals_ = use;
  std::int64_t seen_ = 0;  // unix ms of the last frame, here or in the save; 0: there was none
  std::int64_t away_ = 0;
  bool cut_ = false;
  Listenings listens_;
};
