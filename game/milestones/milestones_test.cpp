#include "game/core/app/testing.h"
#include "game/core/profile/profile.h"

struct Milestones : GameTest {};

TEST_F(Milestones, LevelsThatComeBehindAnotherWindowAreShownTogether) {
  OpenWindow(Get<SignalBus>(), "EventsWindow");
  Fire(SignalLevelUp{{"", 2, "100"}, 1});
  Fire(SignalLevelUp{{"", 3, "250"}, 2});
  BackWindow(Get<SignalBus>());
  app.Run(3);
  ASSERT_EQ(Window(), "LevelUp");
  const auto seen = [this](const char* what) { return player.Find(std::string("LevelUpView.") + what).Seen().text; };
  EXPECT_EQ(seen("oldLevel") + " " + seen("newLevel"), "1 3");
  std::string brings;
  for (int row = 0; row < player.Find("LevelUpView.collector").Seen().rows; ++row)
    brings += seen(("collector." + std::to_string(row) + ".count").c_str()) + " ";
  EXPECT_TRUE(brings.ends_with("+350 ")) << brings;
  player.Tap("LevelUpView.close");
  app.Run(3);
  EXPECT_EQ(Window(), "Home");
}
