#pragma once
#include "game/core/loading/process.h"
#include "game/tournament/requests.h"

// Whether the player takes part, and against whom. In another game of ours the same account may play for another pool.
class LoadTournamentInfoProcess : public IProcess {
 public:
  TournamentInfoValue Info;
  PoolValue Pool;

 private:
  void Do() override {
    Pool = {};
    Ask(GetTournamentInfo{}, [this](const TournamentInfoValue& info) {
      Info = info;
      if (!info.isRegistered || info.registeredAppId != server_.AppId()) return Complete();
      Ask(GetMyPull{}, [this](const PoolValue& pool) {
        Pool = pool;
        Complete();
      });
    });
  }
};
