#include "qt/net.h"

#include <gtest/gtest.h>

#include <QElapsedTimer>

#include "engine/log.h"
#include "game/app/app.h"
#include "game/economy/requests.h"
#include "game/loading/requests.h"
#include "game/net/web_sockets.h"
#include "game/profile/requests.h"
#include "qt/testing.h"

namespace {
// A game and a server, and the real way between them.
struct Client {
  QGuiApplication& qt = TestApplication();
  explicit Client(const LocalServer& server) { app.Project().Get<Table<ConnectionSettingsVo>>().Replace(server.Settings()); }
  template <class F>
  bool Until(F done, int milliseconds = 5000) {
    QElapsedTimer clock;
    clock.start();
    while (!done() && clock.elapsed() < milliseconds) {
      QCoreApplication::processEvents();
      app.Frame(0.001);
    }
    return done();
  }
  bool Connect() {
    web.Connect();
    return Until([this] { return web.CheckConnection(); });
  }
  App app{[](Scope& project) { BindNetwork(project); }};
  WebSockets& web = app.Project().Get<WebSockets>();
  Listenings asked;
};
}  // namespace

TEST(LocalServer, AnswersThroughRealSockets) {
  TestApplication();
  LocalServer server;
  Client client(server);
  ASSERT_TRUE(client.Connect());
  std::string user;
  Decimal balance;
  client.web.Send(GetUserInfo{});
  client.asked += client.web.Send(GetUserIdByDeviceId{}, [&](const SignalUserId& r) { user = r.Value.userId; });
  client.asked += client.web.Send(GetMyBalancesWithRounding{}, [&](const SignalBalancesWithRounding& r) { balance = r.Value.tickers.at(4).amount; });
  EXPECT_TRUE(client.Until([&] { return !user.empty() && balance == Decimal(100); }));
  Http::Answer page;
  client.asked += client.app.Project().Get<Http>().Get(server.Pages() + "status/1", [&](Http::Answer answer) { page = answer; });
  EXPECT_TRUE(client.Until([&] { return page.code == 200; }));
  EXPECT_EQ(page.text, R"({"isTechnicalWorks":false})");
}

// Pulled out of the wall in the middle of a purchase: the request fails, the game connects again, the money is where it was.
TEST(LocalServer, AKilledServerLosesNothing) {
  const std::string file = testing::TempDir() + "velmora_killed.db";
  std::remove(file.c_str());
  TestApplication();
  auto server = std::make_unique<LocalServer>(file);
  Client client(*server);
  ASSERT_TRUE(client.Connect());
  bool known = false, failed = false;
  client.asked += client.web.Send(GetUserInfo{}, [&](const SignalUserInfo&) { known = true; });
  ASSERT_TRUE(client.Until([&] { return known; }));
  server.reset();
  client.asked += client.web.Send(BuyTobb{.price = 30}, [&](const SignalBuyTobb& r) { failed = !r.IsSuccess(); });
  EXPECT_TRUE(client.Until([&] { return failed; }));
  EXPECT_TRUE(client.Until([&] { return !client.web.CheckConnection(); }));
  server = std::make_unique<LocalServer>(file);
  client.app.Project().Get<Table<ConnectionSettingsVo>>().Replace(server->Settings());
  ASSERT_TRUE(client.Connect());
  Decimal balance;
  client.asked += client.web.Send(GetMyBalancesWithRounding{}, [&](const SignalBalancesWithRounding& r) { balance = r.Value.tickers.at(4).amount; });
  EXPECT_TRUE(client.Until([&] { return balance == Decimal(100); }));
}
