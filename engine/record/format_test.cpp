#include "engine/record/format.h"

#include <gtest/gtest.h>

#include "engine/record/masked.h"

TEST(Format, FillsPlacesAndLeavesTheRest) {
  const std::vector<FormatValue> values{"coins", 7, 2.5, 1234567, 0};
  const std::pair<const char*, const char*> cases[] = {
      {"{1} {0}", "7 coins"},
      {"{1:00}:{2:0.00}", "07:2.50"},
      {"{3:#,#}|{4:#,#}|", "1,234,567||"},
      {"{9} {x} {", "{9} {x} {"},
      {"{{0}}", "{coins}"},
      {"}{0", "}{0"},
      {"{1:000000000000000000000000000000000000}", "000000000000000000000000000007"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(Format(text, values), expected) << text;
}

TEST(Masked, HidesSecretsHoweverDeep) {
  EXPECT_EQ(Masked(R"({"auth":{"deviceId":"abc","appId":2},"params":[{"newPassword":"x"}]})"),
            R"({"auth":{"deviceId":"***","appId":2},"params":[{"newPassword":"***"}]})");
  EXPECT_EQ(Masked("deviceId=abc"), "(no JSON, 12 characters)");
}
