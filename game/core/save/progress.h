// The player's progress: a copy on this device and one on the server. While the game runs, both are written regularly.
// As it loads, the newer copy counts: the one of the device that the player changed to last, and of that device the
// last one.
#pragma once
#include "engine/device/preferences.h"
#include "engine/scope/scope.h"
#include "game/core/common/game_state.h"
#include "game/core/common/settings.h"
#include "game/core/counters/counters.h"
#include "game/core/loading/process.h"
#include "game/core/loading/scene_loading.h"
#include "game/core/profile/holder.h"
#include "game/core/profile/profile.h"
#include "game/core/profile/requests.h"
#include "game/core/save/save.h"
#include "game/core/time/time_provider.h"
#include "game/core/time/uid_generator.h"
#include "game/core/tutorial/tutorial.h"

// The server second at which this save was made, and how often the player had changed to another device by then. Both
// are 0 when the save doesn't say.
std::int64_t ExtractClientSaveTime(const std::string& json);
std::int64_t ExtractTurn(const std::string& json);
// Returns the newer of two saves, either of which may be empty. `prefer_server` decides when neither says its time.
const std::string& ChooseNewestProgressJson(const std::string& local, const std::string& server, bool prefer_server);

class LoadSaveProcess : public IProcess {
 public:
  // Keeps the newer copy that can be read for the session that follows.
  void Load(const RetrieveProgressValue& server);
  // The next save has to be later than `time`. The server refuses saves with an earlier `turn`.
  std::int64_t time = 0, turn = 0;
  bool from_server = false;  // the copy there was newer, so another device has played

 private:
  void Do() override;
  Json Read(const std::string& json, bool whole = true) const;  // empty when it can't be read
  Preferences& preferences_ = use;
  HolderContext& holder_ = use;
  TutorialSaveService& tutorials_ = use;
  const TimeProvider& time_ = use;
  const Table<GameplayBonusesVo>& bonuses_ = use;
  UidGenerator& hangars_ = use[EUidGenerator::Hangar];
};

class ProgressSaveService {
 public:
  ProgressSaveService();
  void OnScopeStart();
  // Saves the last seconds, but not on the server, where the device may already belong to another account.
  void OnScopeEnd() { Save(false); }
  // Saves at once, on the server too.
  void MakeSaves();

 private:
  std::string Write();
  void Save(bool to_server);
  void Second();
  void TellOfFailure();

  SignalBus& signals_ = use;
  Timers& timers_ = use;
  const Clock& clock_ = use;
  WebSockets& server_ = use;
  SceneLoadingService& loading_ = use;
  LoadSaveProcess& loaded_ = use;
  Preferences& preferences_ = use;
  GameEventManager& counters_ = use;
  const TimeProvider& time_ = use;
  GameContext& game_ = use;
  const TutorialContext& tutorials_ = use;
  HolderContext& holder_ = use;
  PlayerProfileContext& profile_ = use;
  const Table<GameSettingVo>& settings_ = use;
  const Table<ServerSettingVo>& server_settings_ = use;
  const std::vector<ISavePart*> parts_ = use;
  bool complete_ = false;  // all parts have been restored
  int until_local_ = 0, until_server_ = 0;
  int failing_ = 0;  // seconds for which saving has failed
  Listening taken_;
  Listenings listens_;
};
