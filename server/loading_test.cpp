#include "engine/device/device.h"
#include "engine/device/preferences.h"
#include "game/app/signals.h"
#include "game/common/player_prefs_keys.h"
#include "game/loading/process.h"
#include "game/profile/profile.h"
#include "game/time/time_provider.h"
#include "server/testing.h"

namespace {
struct Loading : testing::Test {
  WholeGame game;
  SceneLoadingService& loading = game.Get<SceneLoadingService>();
  Preferences& preferences = game.Get<Preferences>();
  bool Reaches(std::string_view step) {
    return game.Until(
        [&] { return loading.CurrentProcessor() && loading.CurrentProcessor()->CurrentProcessClassName() == step; },
        100);
  }
  bool Sees(const std::string& element) {
    return game.Until([&] { return game.player.Sees(element); }, 100);
  }
  std::string Message() { return game.player.Find("NotificationView.Message").Seen().text; }
};
}  // namespace

TEST_F(Loading, LeadsToTheBoardAndBeginsAnew) {
  int unpaused = 0;
  const auto heard = game.Get<SignalBus>().On<SignalApplicationPause>([&](const auto& s) { unpaused += !s.IsPause; });
  const int errors = LoggedErrors();
  game.Load();
  EXPECT_EQ(unpaused, 1);
  EXPECT_TRUE(game.player.Sees("HomeView"));
  EXPECT_FALSE(game.player.Sees("LoadScreenView"));
  EXPECT_GT(game.Get<TimeProvider>().NetworkTimeMM.Get(), 1'000'000'000'000);
  EXPECT_EQ(loading.CurrentProcessor()->Progress(), 1);
  loading.Restart();
  EXPECT_TRUE(Sees("LoadScreenView"));
  EXPECT_FALSE(game.app.Game());
  EXPECT_TRUE(Sees("HomeView"));  // without a question: the player has agreed already
  EXPECT_EQ(unpaused, 2);
  EXPECT_EQ(LoggedErrors(), errors);
}

TEST_F(Loading, WhateverFailsThePlayerIsToldAndCanTryAgain) {
  game.Load();
  for (const char* refused :
       {"torvanes_lobby_getClientVersion", "brindlow_wrapper_getUserIdByDeviceId", "torvanes_lobby_getServerTime",
        "torvanes_lobby_getUserProgress", "torvanes_lobby_getApplicationSettings", "torvanes_lobby_getOffersAndBonuses"}) {
    game.server.switches.fail = refused;
    loading.Restart();
    game.Frame();
    EXPECT_TRUE(Sees("NotificationView.Ok")) << refused;
  }
  game.server.switches.fail = "";
  game.player.Tap("NotificationView.Ok");
  EXPECT_TRUE(Sees("HomeView"));
}
