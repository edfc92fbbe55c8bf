// Bosses, that is bad weather: the way to the next place is kept by one with a name and a temper. Units argue with it,
// against the clock; the player merges them into better ones meanwhile.
//
//   fight_.Enter();                                     // from the board: the fight begins, in a window of its own
//   listens_ += signals_.On<SignalBossFightEnd>([this](const SignalBossFightEnd& end) {
//     if (end.Won) GoToTheNextPlace();                  // its windows are closed, and the board is back
//   });
#pragma once
#include "engine/device/preferences.h"
#include "game/board/board.h"
#include "game/core/common/contexts.h"
#include "game/core/common/player_prefs_keys.h"
#include "game/core/net/web_sockets.h"

// One fight at a time; without one the context is empty.
namespace boss {
struct BossId : Value<int> {};  // the place that the fight leads away from
struct BossName : Value<std::string> {};
struct BossCurrentHealth : Value<int> {};
struct BossMaxHealth : Value<int> {};
struct DamagePerSecond : Value<int> {};  // of all units on the platforms
struct FightTimeSeconds : Value<int> {};
struct MinUnitLevel : Value<int> {};  // of the units that fill empty platforms
struct MaxUnitLevel : Value<int> {};  // nothing better can be merged here
struct Finished : Flag {};            // it is decided: nothing counts any more
}  // namespace boss
struct BossFightContext
    : Context<BossFightContext, Destroyed, boss::BossId, boss::BossName, boss::BossCurrentHealth, boss::BossMaxHealth,
              boss::DamagePerSecond, boss::FightTimeSeconds, boss::MinUnitLevel, boss::MaxUnitLevel, boss::Finished> {};

// The player has read how the fight ended. After a defeat the next attempt begins at once.
struct SignalBossFightEnd {
  int Boss = 0;
  bool Won = false;
};

struct BossInfoVo {
  int id = 0;            // the place that it keeps the way from
  std::string bossName;  // the key of its name, beside which it speaks: ".Temper", ".Won", ".Lost"
  std::string Sprite;
  int hpBoss = 0;
};
class BossInfoDatabase : public Table<BossInfoVo> {
 public:
  const BossInfoVo& Get(int place) const {
    return First(&BossInfoVo::id, place, "[BossInfoDatabase] Model not found id: ");
  }
};
struct UnitDamageVo {
  int level = 0, damagePerSecond = 0;
};
struct BossFightSettingVo {
  int BattlePlatformsCount = 0, CommonPlatformsCount = 0;  // from the first kind units jump at the boss
  std::string BossPlatformSprite, BattlePlatformSprite, CommonPlatformSprite;
  int BossFightDurationTimeS = 0;
  int SoftRewardCoefficient = 0;
  // How far below the unit that opens the next place the fight's worst and best ones are.
  int MinLevelDifference = 0, MaxLevelDifference = 0;
};

class AnalyticsService;
class BossFightController;
class SettingsService;
class SoundsPoolManager;

class BossFightService : public IBossFightBoard {
 public:
  // Leaves the board and starts the fight for the next place. Nothing is saved from then on until it is won.
  void Enter();
  void Start();
  bool HasBegun() const;  // the weather has introduced itself, and the clock runs
  // It is decided: time, damage and jumps stop.
  void OnSummary();
  // The place whose weather was beaten last; 0: none was. The device knows at once, for the player may not stay to read it.
  int Beaten() const { return preferences_.Get<int>(BeatenKey()); }
  // The player goes on from a victory, or tries again after a defeat.
  void Finish();
  void Restart();

  int MaxUnitLevel() const override { return fight_.GetOr<boss::MaxUnitLevel>(0); }
  void SpawnUnitsInHangars() override;

 private:
  std::string BeatenKey() const { return std::string(PlayerPrefsKeys::WeatherBeaten) + server_.UserId(); }
  std::vector<HangarEntity*> Platforms() const;
  void Clear();
  void End(bool won);

  BossFightContext& fight_ = use;
  GameContext& game_ = use;
  const PlayerProfileContext& profile_ = use;
  HangarsService& hangars_ = use;
  ItemService& item_service_ = use;
  Later<ItemInteractService> moves_;  // which asks here what may merge
  const LevelLocationsDatabase& places_ = use;
  const BossInfoDatabase& bosses_ = use;
  const Table<UnitDamageVo>& damage_ = use;
  const Table<BossFightSettingVo>& settings_ = use;
  BossFightController& stage_ = use;
  AutoMergeStrategy& auto_merge_ = use;
  const SettingsService& switches_ = use;
  SoundsPoolManager& sounds_ = use;
  Preferences& preferences_ = use;
  const WebSockets& server_ = use;
  Timers& timers_ = use;
  SignalBus& signals_ = use;
  AnalyticsService& statistics_ = use;
  bool merges_itself_ = false;  // the player's switch, as it was when the fight began
  Listening drain_;
};
