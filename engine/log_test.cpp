#include "engine/log.h"

#include <gtest/gtest.h>

#include <vector>

TEST(Log, AnErrorStopsAtTheBorderAndIsLoggedWithItsPlace) {
  std::vector<std::string> lines;
  const LogSink before = SetLogSink([&lines](LogLevel, std::string_view text) { lines.emplace_back(text); });
  const int errors = LoggedErrors();
  EXPECT_FALSE(Guarded("BoardSystem", [] { throw std::runtime_error("no slot"); }));
  EXPECT_FALSE(Guarded("ClickSystem", [] { throw 7; }));
  EXPECT_TRUE(Guarded("MergeSystem", [] {}));
  SetLogSink(before);
  EXPECT_EQ(lines, (std::vector<std::string>{"[BoardSystem] no slot", "[ClickSystem] unknown failure"}));
  EXPECT_EQ(LoggedErrors(), errors + 2);
}
