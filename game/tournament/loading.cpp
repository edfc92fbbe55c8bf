#include "game/core/app/feature.h"
#include "game/core/loading/process.h"
#include "game/tournament/requests.h"

namespace {
// Whether the player takes part, and against whom. In another game of ours the same account may play for another pool.
class LoadTournamentInfoProcess : public IProcess {
  void Do() override {
    Ask(GetTournamentInfo{}, [this](const TournamentInfoValue& info) {
      if (!info.isRegistered || info.registeredAppId != server_.AppId()) return Complete();
      Ask(GetMyPull{}, [this](const PoolValue&) { Complete(); });
    });
  }
};

const Feature kTournament{"tournament",
                          [](Scope& project) { project.Bind<LoadTournamentInfoProcess>().As<IProcess>(); }};
}  // namespace
