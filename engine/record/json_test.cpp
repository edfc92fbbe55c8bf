#include "engine/record/json.h"

#include <gtest/gtest.h>

#include "engine/record/describe.h"

namespace {
enum class EKind { Unknown = -1, Box = 2 };
struct Reply {
  std::string msg = "none";
  EKind kind = EKind::Unknown;
};
struct Item {
  std::int64_t place = 7;
  std::vector<int> counts;
  std::optional<double> share;
};
struct UserInfo : Reply {
  std::map<std::string, Item> items;
  Json extra;
  bool open = true;
};
}  // namespace
RECORD(Reply, msg, kind)
RECORD(Item, place, counts, share)
RECORD_WITH_BASE(UserInfo, Reply, items, extra, open)

TEST(Json, KeepsEveryDigitAndTheOrderOfFields) {
  const std::string text =
      R"({"msg":"a \"b\"\n\\é","kind":2,"items":{"x":{"place":9223372036854775807,"counts":[1,2],"share":0.1}},)"
      R"("extra":{"deep":[12345678901234567890.123456789012345,null]},"open":false})";
  EXPECT_EQ(ToJson(FromJson<UserInfo>(text)), text);
}

TEST(Json, AbsentNullAndUnknownMembersChangeNothing) {
  const auto item = FromJson<Item>(R"({"other":[{}],"place":null})");
  EXPECT_EQ(item.place, 7);
  EXPECT_FALSE(item.share);
  EXPECT_FALSE(Json::Parse("[true]")["a"][3]["b"]);
  EXPECT_EQ(Json::Parse("5").Integer(), 5);
}

TEST(Json, SaysWhereDataIsDamaged) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"items":{"x":{"counts":[1,2,99999999999]}}})", "items.x.counts[2]: expected a number in range, found 99999999999"},
      {R"({"items":{"x":{"place":1.5}}})", "items.x.place: expected a number in range, found 1.5"},
      {R"({"open":[]})", "open: expected true or false, found []"},
      {R"({"kind":"x"})", "kind: expected a number in range, found \"x\""},
  };
  for (const auto& [text, error] : cases) {
    try {
      FromJson<UserInfo>(text);
      ADD_FAILURE() << "no error for " << text;
    } catch (const JsonError& e) {
      EXPECT_STREQ(e.what(), error);
    }
  }
}

TEST(Json, RefusesWhatIsNoJson) {
  for (const char* text : {"", "{", "{\"a\":1", "[1,]", "[1 2]", "tru", "[01]", "[1.]", "[-]", "\"\xff\"", "{} {}", "nul", "[1]]"}) {
    EXPECT_THROW(Json::Parse(text), JsonError) << text;
  }
  EXPECT_THROW(Json::Parse(std::string(5000, '[') + std::string(5000, ']')), JsonError);
}

TEST(Json, WritesOutEscapes) {
  EXPECT_EQ(Json::Parse(R"("\u0041\u00e9\u20ac\ud83d\ude00\/\t")").Text(), "Aé€😀/\t");
  EXPECT_THROW(Json::Parse(R"("\ud83d")"), JsonError);
  EXPECT_THROW(Json::Parse(R"("\u12")"), JsonError);
}

// Whatever arrives, the reader ends with a value or with an error.
TEST(Json, SurvivesDamagedTexts) {
  const std::string good = R"({"msg":"a\"b","items":{"x":{"place":1e5,"counts":[1,2],"share":-0.1}},"extra":[true,null,"\u00e9"]})";
  std::uint32_t seed = 1;
  const auto random = [&] { return seed = seed * 1664525 + 1013904223, seed >> 8; };
  for (int i = 0; i < 20000; ++i) {
    std::string text = good;
    for (std::uint32_t n = random() % 4 + 1; n; --n) {
      const std::size_t at = random() % text.size();
      if (random() % 3 == 0) {
        text.erase(at, random() % 9 + 1);
      } else {
        text[at] = static_cast<char>(random());
      }
      if (text.empty()) text = "x";
    }
    try {
      const Json json = Json::Parse(text);
      Json::Parse(json.ToText());
      json.As<UserInfo>();
    } catch (const JsonError&) {
    }
  }
}
