#include "game/core/save/progress.h"

#include <limits>
#include <set>

#include "engine/entity/systems.h"
#include "engine/record/describe.h"
#include "game/core/app/feature.h"
#include "game/core/app/signals.h"
#include "game/core/common/player_prefs_keys.h"
#include "game/core/save/accounts.h"
#include "game/core/save/migrations.h"
#include "game/core/windows/toast.h"

namespace {
struct SaveHead : Migratable {
  std::int64_t ClientSaveTimeS = 0, Turn = 0;  // tell the newer of two copies
};
}  // namespace
RECORD_WITH_BASE(SaveHead, Migratable, ClientSaveTimeS, Turn)

std::vector<SaveCheck>& SaveChecks() {
  static std::vector<SaveCheck> checks;
  return checks;
}

namespace {
// 0 for half a text, too, which so counts as the older copy.
std::int64_t NumberIn(const std::string& json, std::string_view member) {
  try {
    return Json::Parse(json)[member].Integer();
  } catch (const std::exception&) {
    return 0;
  }
}
}  // namespace

std::int64_t ExtractClientSaveTime(const std::string& json) { return NumberIn(json, "ClientSaveTimeS"); }
std::int64_t ExtractTurn(const std::string& json) { return NumberIn(json, "Turn"); }

const std::string& ChooseNewestProgressJson(const std::string& local, const std::string& server, bool prefer_server) {
  if (local.empty() || server.empty()) return local.empty() ? server : local;
  std::int64_t here = ExtractTurn(local), there = ExtractTurn(server);
  if (here == there) {
    here = ExtractClientSaveTime(local);
    there = ExtractClientSaveTime(server);
  }
  return (here > 0 || there > 0 ? here < there : prefer_server) ? server : local;
}

Json LoadSaveProcess::Read(const std::string& json, bool whole) const {
  Json save;
  Guarded("LoadSaveProcess", [&] {
    const Migrations migrations(kPlayerSaveVersion, PlayerSaveMigrations(*bonuses_, time_, hangars_));
    const Json read = Json::Parse(migrations.Apply(json));
    for (const SaveCheck check : SaveChecks()) {
      if (whole) check(read);
    }
    save = read;
  });
  return save;
}

void LoadSaveProcess::Do() {
  Ask(RetrieveProgress{}, [this](const RetrieveProgressValue& server) {
    Load(server);
    holder_.Replace<OpenPurchases>(server.openPurchases);
    tutorials_.Load(server.tutorialProgress, turn);
    Complete();
  });
}

// The newer copy serves; when it can't be read, the older one. The next save takes the place of both: so one that can't be
// read is kept aside, and the device's own when it is the older one.
void LoadSaveProcess::Load(const RetrieveProgressValue& server) {
  const auto local = preferences_.Get<std::string>(PlayerPrefsKeys::DataProfile);
  const std::string& newer = ChooseNewestProgressJson(local, server.userProgress, server.isRemoteSave);
  const std::string& older = &newer == &local ? server.userProgress : local;
  const auto read = [&](const std::string& copy) {
    const Json save = copy.empty() ? Json() : Read(copy);
    if (!copy.empty() && !save)
      preferences_.Set(&copy == &local ? PlayerPrefsKeys::DamagedProfile : PlayerPrefsKeys::DamagedServerProfile, copy);
    return save;
  };
  Json found = read(newer);
  if (!found) {
    found = read(older);
  } else if (&newer == &local) {
    server_.Send(SaveUsersProgress{.dataObject = local, .turn = server.turn});
  } else if (read(local)) {
    KeepAside(preferences_, server_.UserId(), local);
  }
  // Neither is whole: what can be read of the newer one serves.
  for (const std::string* copy : {&newer, &older}) {
    if (!found && !copy->empty()) found = Read(*copy, false);
  }
  time = found["ClientSaveTimeS"].Integer();
  turn = std::max(server.turn, found["Turn"].Integer());
  if (found) holder_.Replace<LoadedProgress>(found);
}

ProgressSaveService::ProgressSaveService() {
  Systems& systems = use;
  systems.Start("GameHolderInitializeSystem", [this] {
    if (holder_.Has<LoadedProgress>()) {
      for (ISavePart* part : parts_)
        Guarded("ProgressSaveService", [&] { part->FromSave(holder_.Get<LoadedProgress>()); });
    }
    complete_ = true;
  });
}

// Each save is later than the one before, whatever becomes of the clock.
std::string ProgressSaveService::Write() {
  const std::int64_t now = time_.IsKnown() ? time_.NetworkTimeS.Get() : clock_.UtcMs() / 1000;
  if (loaded_.time < std::numeric_limits<std::int64_t>::max()) ++loaded_.time;
  loaded_.time = std::max(loaded_.time, now);
  SaveHead head;
  head.Version = kPlayerSaveVersion;
  head.ClientSaveTimeS = loaded_.time;
  head.Turn = loaded_.turn;
  std::string text;
  std::set<std::string, std::less<>> written;
  const auto add = [&](const Json& members, bool new_ones = true) {
    for (const Json& member : members) {
      if (!written.emplace(member.Name()).second) {
        if (new_ones) LogError("[SavePart] two features keep a " + std::string(member.Name()) + ": rename one of them");
        continue;
      }
      json::WriteText(text += text.empty() ? '{' : ',', member.Name());
      text.append(":").append(member.Source());
    }
  };
  add(Json::Parse(ToJson(head)));
  for (const ISavePart* part : parts_) add(Json::Parse(part->ToText()));
  if (holder_.Has<LoadedProgress>()) add(holder_.Get<LoadedProgress>(), false);  // what no part knows stays as it came
  return text + '}';
}

void ProgressSaveService::OnScopeStart() {
  until_local_ = std::max(settings_->GameSaveFrequency, 1);
  until_server_ = std::max(server_settings_->ProgressSaveFrequency, 1);
  listens_ += timers_.Every(1, [this] { Second(); });
  listens_ += signals_.On<SignalApplicationPause>([this] { MakeSaves(); });
  listens_ += signals_.On<SignalPlayerChanges>([this] { MakeSaves(); });
  listens_ += signals_.On<SignalApplicationQuit>([this] { Save(false); });
  listens_ += signals_.On<SignalUseSkill>([this] { Save(false); });
}

void ProgressSaveService::Second() {
  TellOfFailure();
  if (--until_server_ < 1) {
    until_server_ = std::max(server_settings_->ProgressSaveFrequency, 1);
    Save(true);
  }
  if (--until_local_ < 1) {
    until_local_ = std::max(settings_->GameSaveFrequency, 1);
    Save(false);
  }
}

// A full disk, say. The player reads it again every minute, and that it is over.
void ProgressSaveService::TellOfFailure() {
  if (preferences_.CanSave()) {
    if (std::exchange(failing_, 0))
      signals_.Fire(SignalGameplayNotification{"Ui.GameplayNotifications.SavedAgain", {}});
  } else if (failing_++ % 60 == 0) {
    signals_.Fire(SignalGameplayNotification{"Ui.GameplayNotifications.NotSaved", {}});
  }
}

void ProgressSaveService::MakeSaves() {
  until_server_ = std::max(server_settings_->ProgressSaveFrequency, 1);
  until_local_ = std::max(settings_->GameSaveFrequency, 1);
  Save(true);
}

// Never before the board is complete, and never a moment that is not the player's own: a lesson, or a boss's platforms.
void ProgressSaveService::Save(bool to_server) {
  if (!complete_ || !game_.Is(EGameState::Game) || tutorials_.Has<TutorialActive>()) return;
  if (profile_.Get<MaxUnitLevel>() < 2 || profile_.Get<PlayerLevel>() < 2) {
    return LogInfo("[ProgressSaveService] Too low level for save!");
  }
  const std::string text = Write();
  if (to_server) {
    taken_ = server_.Send(SaveUsersProgress{.dataObject = text, .turn = loaded_.turn},
                          [this](const Replied<SaveUsersProgress>& reply) {
                            if (reply.Status == ErrorCode::Disconnect) loading_.RestartAfter("Error.PlaysElsewhere");
                            // Somebody has signed in here, and the answer to that was lost.
                            if (reply.Status == ErrorCode::NotAllowed) loading_.Restart();
                          });
  }
  preferences_.Set(PlayerPrefsKeys::DataProfile, text);
  counters_.SaveCollectors();  // and all that the preferences hold
}

namespace {
const Feature kSave{"save", [](Scope& project) { project.Bind<LoadSaveProcess>().As<IProcess>(); },
                    [](Scope& game) { game.Bind<ProgressSaveService>(); }};
}  // namespace
