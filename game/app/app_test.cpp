#include "game/app/app.h"

#include "engine/testing.h"
#include "game/board/board.h"

namespace {
// How many entities there are of each kind that outlives a session.
std::vector<std::size_t> Counts(App& app) {
  std::vector<std::size_t> counts;
  for (ContextCore* context : app.Project().All<ContextCore>()) counts.push_back(context->Count());
  return counts;
}
}  // namespace

TEST(App, ASessionAfterAnotherBeginsAnew) {
  App app;
  const int errors = LoggedErrors();
  app.OpenGame();
  app.Run(1);
  const auto first = Counts(app);
  app.Project().Get<ItemContext>().Create().Add<ItemUid>(Uid(77));
  app.OpenGame();
  app.Run(1);
  EXPECT_EQ(Counts(app), first);
  EXPECT_EQ(LoggedErrors(), errors);
}
