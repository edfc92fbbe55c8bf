#include "game/core/memberships/memberships.h"

#include <gtest/gtest.h>

#include "engine/testing.h"
#include "game/core/app/app.h"
#include "game/core/windows/signals.h"
#include "game/core/windows/toast.h"

namespace {
constexpr int kStandard = 2, kSilver = 3, kGold = 4, kPlatinum = 5, kWeek = 6;
struct Memberships : testing::Test {
  Memberships() {
    app.Frame(0.01);
    profile.Owner<PlayerProfile>()->Replace<MembershipId>(kStandard);
    app.OpenGame();
    app.Run(0.1);
  }
  double Of(EParameterType type) { return project.Get<ParameterService>().MultiplierOf(type).ToDouble(); }
  void Become(int status) {
    profile.Owner<PlayerProfile>()->Replace<MembershipId>(status);
    app.Run(0.1);
  }
  void Left(AvailableMembershipsValue left) {
    SignalAvailableMembership reply;
    reply.Value = left;
    project.Get<SignalBus>().Fire(reply);
  }
  App app;
  Scope& project = app.Project();
  PlayerProfileContext& profile = project.Get<PlayerProfileContext>();
  MembershipService& Service() { return app.Game()->Get<MembershipService>(); }
};
}  // namespace

TEST_F(Memberships, BringWhatTheySayAndTakeItAlongAgain) {
  EXPECT_EQ(Service().CurrentStatus().Type, StatusType::Standard);
  const struct {
    int status;
    double income, offline;
  } cases[] = {{kStandard, 1, 1}, {kGold, 1.5, 2}, {kPlatinum, 2, 3}, {kStandard, 1, 1}};
  for (const auto& one : cases) {
    for (int i = 0; i < 2; ++i) {  // the server says it twice
      Become(one.status);
      EXPECT_EQ(Of(EParameterType::Income), one.income) << one.status;
      EXPECT_EQ(Of(EParameterType::OfflineEarning), one.offline) << one.status;
    }
  }
  const LogLines quiet;
  Become(77);  // unknown: all stays as it is
  EXPECT_EQ(Service().CurrentStatus().Id, kStandard);
}

TEST_F(Memberships, AreOfferedWhenThereAreAnyAndThePlayerHasNoBetter) {
  using enum EShopStatusState;
  for (const int status : {kSilver, kGold, kPlatinum, kWeek}) EXPECT_EQ(Service().GetStatusActivity(status), SoldOut);
  Left({.SilverStatusesAmount = 2, .GoldStatusesAmount = 1, .PlatinumStatusesAmount = 1});
  for (const int status : {kSilver, kGold, kPlatinum, kWeek}) EXPECT_EQ(Service().GetStatusActivity(status), Available);
  Become(kGold);
  const std::pair<int, EShopStatusState> cases[] = {
      {kSilver, NotAvailable}, {kGold, AlreadyHave}, {kPlatinum, Available}, {kWeek, NotAvailable}};
  for (const auto& [status, state] : cases) EXPECT_EQ(Service().GetStatusActivity(status), state) << status;
}

TEST_F(Memberships, AreSoldToWhoIsSignedInAndHasNone) {
  std::string said;
  Listenings hears;
  SignalBus& signals = project.Get<SignalBus>();
  hears += signals.On<SignalOpenWindow>([&](const SignalOpenWindow& window) { said = window.Name; });
  hears += signals.On<SignalGameplayNotification>([&](const auto& toast) { said = toast.Message; });
  const auto buy = [&](int status) {
    said.clear();
    Service().BuyStatus(status, "velmora.gold");
    return said;
  };
  EXPECT_EQ(buy(kGold), "Ui.GameplayNotifications.SignInFirst");
  profile.Owner<PlayerProfile>()->Set<Authorized>(true);
  EXPECT_EQ(buy(kGold), "Ui.Membership.SoldOut");
  Left({1, 1, 1});
  EXPECT_EQ(buy(kGold), "");
  Become(kSilver);
  EXPECT_EQ(buy(kGold), "MembershipWarning");
}
