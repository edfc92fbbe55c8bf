#include "engine/testing.h"
#include "game/core/app/app.h"
#include "game/core/common/game_state.h"
#include "game/core/profile/holder.h"

TEST(Session, BeginsOnTheBoardAndManySavesAreOne) {
  App app;
  app.OpenGame();
  app.Frame(0.01);
  GameContext& game = app.Game()->Get<GameContext>();
  EXPECT_EQ(game.Get<GameState>(), EGameState::Game);
  int saves = 0;
  const auto saved = app.Project().Get<SignalBus>().On<SignalUseSkill>([&] { ++saves; });
  for (int i = 0; i < 3; ++i) app.Project().Get<Requests>().Send(SaveGame{});
  app.Frame(0.01);
  app.Frame(0.01);
  EXPECT_EQ(saves, 1);
}

TEST(Session, WhatLoadingObtainedStaysUntilTheNextLoading) {
  App app;
  HolderContext& holder = app.Project().Get<HolderContext>();
  SignalBus& signals = app.Project().Get<SignalBus>();
  signals.Fire(SignalOffersAndBonuses{ErrorCode::Success, {.Bonuses = {{7, 1}}, .Offers = {"starter"}}});
  signals.Fire(SignalOffersAndBonuses{ErrorCode::UnknownError});
  app.OpenGame();
  app.Frame(0.01);
  EXPECT_EQ(holder.Get<ActiveBonuses>().at(0).skillId, 7);
  EXPECT_EQ(holder.Get<AvailableOffers>(), std::vector<std::string>{"starter"});
  app.CloseGame();
  app.Frame(0.01);
  EXPECT_FALSE(holder.Has<ActiveBonuses>() || holder.Has<AvailableOffers>());
}
