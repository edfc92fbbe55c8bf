// The whole game with its server, on virtual time and without a window.
//
//   WholeGame game;
//   game.Load();                              // all the way to the board
//   game.player.Tap("fastBuy.buy");
//   EXPECT_TRUE(game.Until([&] { return ...; }));
#pragma once
#include <deque>

#include "engine/element/plain_front_end.h"
#include "engine/testing.h"
#include "game/core/ads/film_player.h"
#include "game/core/app/app.h"
#include "game/core/economy/balances.h"
#include "game/core/loading/scene_loading.h"
#include "game/core/net/fake_server.h"
#include "game/core/net/web_sockets.h"
#include "game/core/store/play_money.h"
#include "game/core/tutorial/tutorial.h"
#include "game/core/windows/window.h"
#include "server/same_evening.h"

struct WholeGame {
  explicit WholeGame(std::function<void(Scope& project)> devices = {}, const std::string& store = {})
      : server(store, 1), app([&](Scope& project) {
          project.Bind(line).As<Sockets>();
          project.Bind(pages).As<Http>();
          if (devices) devices(project);
          if (!project.Knows<Random>()) project.Bind(std::make_unique<Random>(1));  // the same each time
          if (!project.Knows<RewardedAds>()) project.Bind<StandInAds>().As<RewardedAds>();
          if (!project.Knows<Store>()) project.Bind<PlayMoneyStore>().As<Store>();
        }) {
    app.Project().Get<TutorialSaveService>().teaches = false;  // a test that wants lessons switches them on
    server.switches.full_purse = false;                        // one kind of money is easier to count
  }

  void Frame(double seconds = 0.01) {
    app.Frame(seconds);
    for (const Json& frame : std::exchange(line.frames, {})) {
      const std::string answer = server.Answer(frame.ToText());
      if (!answer.empty()) answers.push_back({Now() + slow, line.lines, answer});
    }
    while (!answers.empty() && answers.front().at <= Now()) {  // in their order, as on any line
      if (IsOnline() && answers.front().line == line.lines) line.Say(answers.front().text);
      answers.pop_front();
    }
    for (const auto& [whom, frame] : std::exchange(server.told, {})) {
      if (IsOnline() && whom == app.Project().Get<WebSockets>().UserId()) line.Say(frame);
    }
  }
  template <class F>
  bool Until(F done, double seconds = 10) {
    for (double passed = 0; passed < seconds && !done(); passed += 0.01) Frame();
    return done();
  }
  bool IsOnline() const { return line.socket && line.socket->open; }
  double Now() { return app.Project().Get<Clock>().Steady(); }
  template <class T>
  T& Get() {
    return (app.Game() ? *app.Game() : app.Project()).Get<T>();
  }
  void Wait(double seconds) {
    Until([] { return false; }, seconds);
  }
  // So much later in one frame, here and on the server.
  void Pass(double seconds) {
    server.switches.clock_ahead_ms += std::llround(seconds * 1000);
    Frame(seconds);
  }
  void Open(std::string window) {
    OpenWindow(Get<SignalBus>(), std::move(window));
    Frame();
  }
  std::string Window() { return std::string(Get<WindowsController>().Windows().at(0)->Type()); }  // the one in front
  Player Me() { return {server, Get<WebSockets>().UserId()}; }  // as the server knows them
  Decimal Zirn() { return Get<CurrencyService>().GetCurrency(ECurrencyType::Game).Get<FractionalCurrencyAmount>(); }
  // Begins anew when a session runs already.
  void Load() {
    auto& loading = app.Project().Get<SceneLoadingService>();
    loading.Restart();
    Frame();
    Until([&] { return !loading.IsLoading() || player.Sees("AcceptPrivacyPolicy"); });
    if (loading.IsLoading()) player.Tap("AcceptPrivacyPolicy");
    ASSERT_TRUE(Until([&] { return !loading.IsLoading(); }));
  }

  GameServer server;
  FakeServer line;
  double slow = 0;  // seconds that each answer is on its way
  struct Late {
    double at;
    int line;
    std::string text;
  };
  std::deque<Late> answers;
  struct Pages : Http {
    explicit Pages(GameServer& server) : server(server) {}
    void Start(const std::string& address, const Body*, Asker asker) override {
      const std::string page = server.Page(address.substr(address.find('/', address.find("//") + 2)));
      Answered(std::move(asker), {page.empty() ? 404 : 200, page});
    }
    GameServer& server;
  } pages{server};
  App app;
  PlainFrontEnd player{app.Project().Get<ElementTree>(), [this] { Frame(); }};
};
