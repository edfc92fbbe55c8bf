// Before anything is loaded: is there a server, may this version play, whose account is it, and what time is it?
#include "engine/device/device.h"
#include "engine/device/preferences.h"
#include "engine/log.h"
#include "engine/record/describe.h"
#include "game/core/app/feature.h"
#include "game/core/common/player_prefs_keys.h"
#include "game/core/loading/process.h"
#include "game/core/loading/requests.h"
#include "game/core/loading/signals.h"
#include "game/core/profile/profile.h"
#include "game/core/profile/requests.h"
#include "game/core/time/requests.h"

RECORD(VersionSettingsVo, version, stagingVersion)
TABLE(VersionSettingsVo, "VersionSettingsDatabase")

namespace {
struct ServerStatusValue {
  bool isTechnicalWorks = false;
};
}  // namespace
RECORD(ServerStatusValue, isTechnicalWorks)

namespace {
// The progress of another account that played here before.
struct LeftProgressVo {
  std::string UserId, DataProfile;
};
}  // namespace
RECORD(LeftProgressVo, UserId, DataProfile)

namespace {
class CheckInternetConnectionProcess : public IProcess {
  void Do() override { phone_.IsOnline() ? Complete() : Fail("Error.NoInternet"); }
  const Phone& phone_ = use;
};

// Only a clear word stops the loading here: whether the server can be reached, the next step finds out.
class CheckServerStatusProcess : public IProcess {
  void Do() override {
    waits_ += http_.Get(server_.StatusAddress(), [this](const Http::Answer& answer) { Take(answer); });
    waits_ += timers_.After(WebSockets::kPatience, [this] { Take({}); });
  }
  double Patience() const override { return kForEver; }

  void Take(const Http::Answer& answer) {
    ServerStatusValue status;
    if (answer.code == 200) {
      Guarded(Name(), [&] { status = FromJson<ServerStatusValue>(answer.text); });
    } else {
      LogError("[CheckServerStatusProcess] Server status request failed with status code: " +
               std::to_string(answer.code));
    }
    if (!status.isTechnicalWorks) return Complete();
    waits_.Clear();
    signals_.Fire(SignalShowTechnicalWorks{});
  }
  Http& http_ = use;
};

// Tries a few times, with longer and longer pauses.
class WebsocketsApiInitializationProcess : public IProcess {
  static constexpr int kAttempts = 5;
  static constexpr double kPause = 3;

  void Do() override {
    attempt_ = 0;
    Connect();
  }
  double Patience() const override { return kForEver; }

  void Connect() {
    if (++attempt_ > kAttempts) return Fail();
    waits_ += signals_.On<SignalConnectionOpened>([this](const SignalConnectionOpened& line) { Take(line.IsOpen); });
    waits_ += timers_.After(WebSockets::kPatience, [this] { Take(false); });
    server_.Connect();
  }
  void Take(bool open) {
    if (open) return Complete();
    waits_.Clear();
    waits_ += timers_.After((attempt_ + 1) * kPause, [this] { Connect(); });
  }
  int attempt_ = 0;
};

class CheckClientVersionProcess : public IProcess {
  void Do() override {
    Ask(ClientVersion{}, [this](const ClientVersionValue& server) {
      if (versions_->version == server.ProductionVersion) return Complete();
      if (versions_->version < server.ProductionVersion) return Fail("Error.NeedUpdate", ErrorType::Update);
      // Newer than what players have: it is being tried out, with a server of its own.
      waits_ += signals_.On<SignalConnectionOpened>(
          [this](const SignalConnectionOpened& line) { line.IsOpen ? Complete() : Fail(); });
      server_.ConnectToStage();
    });
  }
  const Table<VersionSettingsVo>& versions_ = use;
};

// What this device remembers belongs to one account: another one begins with nothing.
class RetrieveUserIdProcess : public IProcess {
  void Do() override {
    Ask(GetUserIdByDeviceId{}, [this](const UserIdByDeviceIdValue& answer) {
      if (answer.userId.empty()) return Fail();
      const auto before = preferences_.Get(PlayerPrefsKeys::UserId, "");
      profile_.Set<NewAccountForDevice>(before != answer.userId);
      if (before != answer.userId) Change(before, answer.userId);
      Complete();
    });
  }

  // The server may lack the last minutes of the account that leaves. They stay here, for the case that it comes back.
  void Change(const std::string& before, const std::string& now) {
    const auto earlier = preferences_.Get<LeftProgressVo>(PlayerPrefsKeys::LeftProgress);
    LeftProgressVo left{before, preferences_.Get(PlayerPrefsKeys::DataProfile, "")};
    if (left.DataProfile.empty()) left = earlier;
    preferences_.Clear();
    preferences_.Set(PlayerPrefsKeys::UserId, now);
    if (earlier.UserId == now) preferences_.Set(PlayerPrefsKeys::DataProfile, earlier.DataProfile);
    if (!left.DataProfile.empty() && left.UserId != now) preferences_.Set(PlayerPrefsKeys::LeftProgress, left);
  }

  Preferences& preferences_ = use;
  PlayerProfileContext& profile_ = use;
};

class CheckPrivacyPolicyProcess : public IProcess {
  void Do() override {
    if (preferences_.Has(PlayerPrefsKeys::PrivacyPolicy)) return Complete();
    waits_ += signals_.On<SignalPrivacyPolicyAgreement>([this] { Complete(); });
    signals_.Fire(SignalShowPrivacyPolicy{});
  }
  double Patience() const override { return kForEver; }
  const Preferences& preferences_ = use;
};

// TimeProvider hears the same answer.
class SyncTimeProcess : public IProcess {
  void Do() override {
    Ask(GetServerTime{}, [this](const ServerTimeValue&) { Complete(); });
  }
};

const Feature kChecks{"loading checks", [](Scope& project) {
                        project.Bind<Table<VersionSettingsVo>>();
                        project.Bind<CheckInternetConnectionProcess>().As<IProcess>();
                        project.Bind<CheckServerStatusProcess>().As<IProcess>();
                        project.Bind<WebsocketsApiInitializationProcess>().As<IProcess>();
                        project.Bind<CheckClientVersionProcess>().As<IProcess>();
                        project.Bind<RetrieveUserIdProcess>().As<IProcess>();
                        project.Bind<CheckPrivacyPolicyProcess>().As<IProcess>();
                        project.Bind<SyncTimeProcess>().As<IProcess>();
                      }};
}  // namespace
