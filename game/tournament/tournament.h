// Tournaments, which players know as regattas: those of one league merge against each other until it ends. Ten merges
// register a player; then each merge counts as many points as the level of what came of it, here at once, and with the next
// report on the server.
#pragma once
#include "engine/device/preferences.h"
#include "engine/element/element.h"
#include "engine/entity/systems.h"
#include "engine/signal/signal_bus.h"
#include "engine/time/observable.h"
#include "game/core/common/components.h"
#include "game/core/common/config_section.h"
#include "game/core/common/game_state.h"
#include "game/core/common/player_prefs_keys.h"
#include "game/core/net/web_sockets.h"
#include "game/core/notifications/notifications.h"
#include "game/core/paying/paying.h"
#include "game/core/time/time_provider.h"
#include "game/hud/hud.h"
#include "game/tournament/requests.h"

// Somebody's place in a list, and what it brings.
struct TopLeaderboardItemView : View {
  using View::View;
  Number medal{this, "medal"};  // 1 to 3; 0: none
  Text placeText{this, "placeText"}, nickNameText{this, "nickNameText"}, scoreText{this, "scoreText"};
  Image rewardImage{this, "rewardImage"};
  Text rewardText{this, "rewardText"};
  Toggle mine{this, "mine"};
  void SetPlace(int place) {
    medal = place <= 3 ? std::max(place, 0) : 0;
    placeText = std::to_string(place);
  }
};

// A game of the family.
struct ApplicationInfoVo {
  int appId = 0;
  std::string appName, appIcon;
};

class GameContentUnlockedService;
class LoadTournamentInfoProcess;
class PopUpQueueService;

struct TournamentSettingVo {
  int TimerOffsetSec = 0;  // from the end to the result: the last merges are on their way
  int SnapshotSendTimeCoefficient = 0;
  int MinVisibleTournamentUserPlace = 0;  // from here on a list shows the player's own row below it, too
  int MinThresholdForUserPoolSec = 0;     // so near to the end nobody asks for the others any more
};

// How often the lists in the regatta's window are asked for, in seconds. The server may send others.
struct LeaderboardSettingVo {
  int SoftLeaderboardUpdateIntervalSec = 300, ShareScoreIntervalSec = 60;
  int HardLeaderboardUpdateIntervalSec = 300;
  int HardLeaderboardUpdateEndDelaySec = 5;  // from the end of a week to the question how it went
  int GroupLeaderboardUpdateIntervalSec = 120;
};
struct SignalOpenLeaderboardTab {};  // the player looks at them

// Four entities stand for what has an end: the regatta, until its result; its end; the time to the next report; the time to
// the next look at the others.
namespace tournament {
struct TournamentId : Value<int> {};
struct RegisteredAppId : Value<int> {};  // in which game of the family the player takes part
struct Elsewhere : Flag {};              // that is another one than this
struct Registered : Flag {};
struct PoolStarted : Flag {};           // merges count
struct ConditionCount : Value<int> {};  // merges before one is registered
struct CurrentConditionCount : Value<int> {};
struct CurrentLeague : Value<EGroupTournamentLeagueType> {};
struct UserPlace : Value<int> {};         // of the player, from 1
struct EndDate : Value<std::int64_t> {};  // server milliseconds
struct EventSendingInterval : Value<int> {};
struct UpdatePoolDate : Value<std::int64_t> {};
struct NoAnswer : Flag {};  // the others were asked for, and didn't come
}  // namespace tournament
struct GroupTournamentContext
    : Context<GroupTournamentContext, Destroyed, Timer, TimerTimeLeft, tournament::TournamentId,
              tournament::RegisteredAppId, tournament::Elsewhere, tournament::Registered, tournament::PoolStarted,
              tournament::ConditionCount, tournament::CurrentConditionCount, tournament::CurrentLeague,
              tournament::UserPlace, tournament::EndDate, tournament::EventSendingInterval, tournament::UpdatePoolDate,
              tournament::NoAnswer> {
  // From the end of a regatta until the server names the next one: meanwhile the last merges are counted.
  bool IsOver() const { return Has<tournament::EndDate>() && !Owner<tournament::EndDate>()->Has<Timer>(); }
};

// What the player is reminded of, told as they leave.
struct SignalTournamentStartNotification {};
struct SignalTournamentEndNotification {
  int TimeToTournamentEnd = 0;  // seconds
};
struct SignalTournamentInactivityNotification {};
struct SignalTournamentActivityNotification {};

struct SignalNewTournamentLeague {
  EGroupTournamentLeagueType OldLeagueType = EGroupTournamentLeagueType::Bronze;
  EGroupTournamentLeagueType NewLeagueType = EGroupTournamentLeagueType::Bronze;
  int UserPlace = 0;
};
// Opens the window that shows how the regatta ended.
struct SignalTournamentOver {
  TournamentRewardValue Result;
};

// Merges that the server hasn't counted yet, as the device keeps them.
struct UnsentMergesVo {
  std::string User;
  int Tournament = 0;
  std::string Batch;                  // the name of the last report,
  std::vector<EventDataParams> Sent;  // and what is in it until there is an answer
  std::vector<EventDataParams> Units;
};

class TournamentService {
 public:
  static constexpr HardPlace kPlace{"regatta"};

  TournamentService();
  // All in the pool, the best first, with what the player has merged since the server counted.
  Observable<std::vector<PlaceInPoolValue>> Places;
  // nullptr for one that the server has no rules for.
  const GroupTournamentLeagueInfoValue* Rules(EGroupTournamentLeagueType league) const {
    return FindRow(leagues_.Rows(), &GroupTournamentLeagueInfoValue::league, league);
  }
  // Reports what was merged since the last time.
  void AddPoints();
  void OnScopeStart();

 private:
  void Take(const TournamentInfoValue& info);
  void Take(const PoolValue& pool);
  void OnMerge(int level);
  void Register();
  void Score(std::int64_t points);
  void Keep() { preferences_.Set(PlayerPrefsKeys::TournamentEventsData, merges_); }
  void CountDown(Entity<GroupTournamentContext>& e, std::int64_t seconds) {
    e.Replace<Timer>(time_.NetworkTimeS.Get() + seconds);
  }
  void OnTimeUp(Entity<GroupTournamentContext>& e);
  void AskHowItEnded();
  void Remind();

  GroupTournamentContext& regatta_ = use;
  const ConfigSection<GroupTournamentLeagueInfoValue>& leagues_ = use;
  const Table<TournamentSettingVo>& settings_ = use;
  const Table<NotificationSettingsVo>& reminders_ = use;
  const LoadTournamentInfoProcess& loaded_ = use;
  const GameContentUnlockedService& unlocks_ = use;
  const GameContext& game_ = use;
  const TimeProvider& time_ = use;
  Systems& systems_ = use;
  WebSockets& server_ = use;
  Preferences& preferences_ = use;
  PopUpQueueService& pop_ups_ = use;
  Paying& paying_ = use;
  SignalBus& signals_ = use;
  UnsentMergesVo merges_;
  bool reports_ = false, registers_ = false, asks_for_result_ = false;  // there is no answer yet
  Listenings asked_;
  Listenings listens_;
};
