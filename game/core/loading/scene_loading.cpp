#include "game/core/loading/scene_loading.h"

#include "engine/log.h"
#include "game/core/app/app.h"
#include "game/core/app/feature.h"
#include "game/core/app/signals.h"
#include "game/core/loading/process.h"
#include "game/core/windows/signals.h"

class TellWhyProcess : public IProcess {
  void Do() override {
    const std::string why = std::exchange(loading_->why_, {});
    why.empty() ? Complete() : Fail(why);
  }
  Later<SceneLoadingService> loading_;
};

namespace {
// The steps of the loading by their class names, and the texts that the player reads from there on. A step whose
// feature doesn't exist is left out.
constexpr std::string_view kWay[] = {
    "Loading.Phrase1",
    "ResetBootstrapProcess",
    "TellWhyProcess",
    "CheckInternetConnectionProcess",
    "CheckServerStatusProcess",
    "WebsocketsApiInitializationProcess",
    "CheckClientVersionProcess",
    "RetrieveUserIdProcess",
    "CheckPrivacyPolicyProcess",
    "SyncTimeProcess",
    "LoadSaveProcess",
    "LoadingApplicationSettingProcess",
    "UpdateConfigsProcess",
    "UpdateDataProcess",
    "UpdateAuthorizedDataProcess",
    "Loading.Phrase2",
    "LoadTournamentInfoProcess",
    "CheckReferrerIdProcess",
    "LoadingBingoProcess",
    "CardProgressRecoveryProcess",
    "LootboxProgressRecoveryProcess",
    "Loading.Phrase3",
    "RunContextProcess",
    "Loading.Phrase4",
    "UnpauseGameProcess",
};
bool IsText(std::string_view line) { return line.starts_with("Loading."); }

// Ends the session before, if there was one.
class ResetBootstrapProcess : public IProcess {
  void Do() override {
    app_.CloseGame();
    waits_ += timers_.NextFrame([this] {
      OpenWindow(signals_, "LoadScreen");
      Complete();
    });
  }
  App& app_ = use;
};

// Begins the session, whose first window replaces the loading screen.
class RunContextProcess : public IProcess {
  void Do() override {
    app_.OpenGame();
    waits_ += timers_.NextFrame([this] { app_.Game() ? Complete() : Fail(); });
  }
  App& app_ = use;
};

class UnpauseGameProcess : public IProcess {
  void Do() override {
    // The session had no listeners yet if the connection was lost a moment ago.
    if (!server_.CheckConnection()) signals_.Fire(SignalConnectionOpened{false});
    signals_.Fire(SignalApplicationPause{false});
    Complete();
  }
};

const Feature kSceneLoading{"scene loading", [](Scope& project) {
                              project.Bind<SceneLoadingService>();
                              project.Bind<ResetBootstrapProcess>().As<IProcess>();
                              project.Bind<TellWhyProcess>().As<IProcess>();
                              project.Bind<RunContextProcess>().As<IProcess>();
                              project.Bind<UnpauseGameProcess>().As<IProcess>();
                            }};
}  // namespace

SceneLoadingService::SceneLoadingService() = default;
SceneLoadingService::~SceneLoadingService() = default;

void SceneLoadingService::OnScopeStart() {
  for (const IProcess* process : processes_) {
    if (std::ranges::find(kWay, process->Name()) == std::end(kWay)) {
      LogError("[SceneLoadingService] nobody said when " + std::string(process->Name()) + " has its turn");
    }
  }
}

void SceneLoadingService::OnTick() {
  if (std::exchange(restart_, false)) {
    processor_.reset();  // first, as a step can only belong to one loading
    processor_ = std::make_unique<LoadingProcessor>(clock_);
    for (const std::string_view name : kWay) {
      const auto process = std::ranges::find(processes_, name, &IProcess::Name);
      if (process != processes_.end()) processor_->AddProcess(**process);
    }
  }
  if (processor_) processor_->DoProcess();
}

bool SceneLoadingService::IsLoading() const { return processor_ && !processor_->IsOver(); }

std::string_view SceneLoadingService::LoadingTextKey() const {
  std::string_view text;
  for (const std::string_view line : kWay) {
    if (IsText(line)) text = line;
    if (processor_ && line == processor_->CurrentProcessClassName()) break;
  }
  return text;
}
