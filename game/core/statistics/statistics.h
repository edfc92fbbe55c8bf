// How this player plays, for the makers: some events go out together with who the player is and how far they have come.
//
//   statistics_.ReportUserStats(EAnalyticsEventType::SpinByAds);
//   statistics_.ReportUserStats(EAnalyticsEventType::StreakBroken, "12");   // how long it was
#pragma once
#include <optional>

#include "engine/device/device.h"
#include "engine/device/preferences.h"
#include "engine/time/timers.h"
#include "game/core/analytics/analytics.h"
#include "game/core/analytics/requests.h"
#include "game/core/counters/counters.h"
#include "game/core/economy/balances.h"
#include "game/core/loading/requests.h"
#include "game/core/net/web_sockets.h"

// The numbers are what the makers' reports know.
enum class EAnalyticsEventType {
  DailyLogin = 0,
  OfferPurchase = 1,  // with the product that the store sold
  SpeedUpFree = 2,
  SpeedUpPaid = 3,
  SpeedUpAd = 4,
  SpinByAds = 5,
  AutoMergeTemporary = 6,
  StreakBroken = 7,  // with the days that it had
  SessionStart = 8,
};

// How long players stay: from the first picture to the end or a restart, without the time in which they look elsewhere.
class SessionDurationService {
 public:
  struct Data {
    int Count = 0;   // of sessions that have ended
    float Mean = 0;  // seconds
  };
  Data GetSessionDurationData() const;
  void OnScopeStart();
  void OnScopeEnd();

 private:
  void Pause();
  Preferences& preferences_ = use;
  Lifecycle& life_ = use;
  const Clock& clock_ = use;
  double seconds_ = 0;
  std::optional<double> since_;  // none while the player looks elsewhere
  Listening focus_;
};

class AnalyticsService {
 public:
  void OnMapChanged() { next_map_ = true; }
  // From the first lesson on this is the player's first session.
  void MarkFirstSession();
  // `what` goes along where the event has more to say, and must not be empty there.
  void ReportUserStats(EAnalyticsEventType type, const std::string& what = {});
  void OnScopeStart();

 private:
  EventParameters CommonParameters() const;
  SignalBus& signals_ = use;
  Timers& timers_ = use;
  Preferences& preferences_ = use;
  WebSockets& server_ = use;
  GameEventManager& counters_ = use;
  const AnalyticsWrapper& analytics_ = use;
  const SessionDurationService& sessions_ = use;
  const PlayerProfileContext& profile_ = use;
  CurrencyContext& currencies_ = use;
  const Table<BuildSettingVo>& build_ = use;
  const Table<VersionSettingsVo> version_;
  std::optional<GetUserStatsReportValue> report_;
  bool next_map_ = false, first_session_ = false;
  Listenings listens_;
};
