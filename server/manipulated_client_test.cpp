// A manipulated client (a fuzz test): it sends every request with wrong or missing values, with the ids of other
// players, twice and in any order.
#include "engine/testing.h"
#include "game/core/profile/requests.h"
#include "server/asking.h"

class ManipulatedClient : public Server {
 public:
  ManipulatedClient() {
    for (const char* device : {"victim", "liar"}) Ask(GetUserInfo{}, device);
    victim_ = IdOf("victim");
    texts_ = {"",
              "victim",
              victim_,
              IdOf("liar"),
              "GAME",
              "WALLET",
              "speedboost",
              "ilse@post.example",
              "1",
              "-5",
              "1e99",
              "{}",
              R"({"units":[{"level":9,"count":99}]})",
              "'; DROP TABLE data; --",
              std::string(3000, '{')};
  }
  std::string RandomRequest() {
    const AnswerRow& row = PickFrom(AnswerRows());
    const auto cut = row.key.find('_');
    return R"({"id":"1","agent":")" + row.key.substr(0, cut) + R"(","method":")" + row.key.substr(cut + 1) +
           R"(","params":)" + Distort(Json::Parse(row.empty_request())) + R"(,"auth":{"deviceId":"liar","appId":1}})";
  }

 protected:
  std::string IdOf(const std::string& device) {
    return std::string(Ask(GetUserIdByDeviceId{}, device)["userId"].Text());
  }
  template <class T>
  const T& PickFrom(const std::vector<T>& some) {
    return some[chance_.Below(static_cast<int>(some.size()))];
  }
  // Returns a wrong value, mostly of the right type, as the server refuses other types at once.
  std::string Distort(const Json& value) {
    static const std::vector<std::string> kNumbers{"-1",   "0.5", "2147483647", "-2147483648", "9223372036854775807",
                                                   "1e400"},
        kOthers{"null", "true", "[]", "{}", "[[{}]]", "\"\\u0000\"", "7"};
    if (!chance_.Below(40)) return PickFrom(kOthers);
    switch (value.Type()) {
      case Json::Kind::Number: return chance_.Below(3) ? std::to_string(chance_.Below(60)) : PickFrom(kNumbers);
      case Json::Kind::Text: return ToJson(chance_.Below(2) && value.Name() == "userId" ? "" : PickFrom(texts_));
      case Json::Kind::Record: break;
      default: return value.ToText();
    }
    std::string record = "{";
    for (const Json& member : value) {
      if (!chance_.Below(40)) continue;
      record += (record.size() > 1 ? "," : "") + ToJson(std::string(member.Name())) + ":" + Distort(member);
    }
    return record + "}";
  }
  Random chance_{7};
  std::string victim_;
  std::vector<std::string> texts_;
};

TEST_F(ManipulatedClient, GainsNothingAndHarmsNobody) {
  Ask(ChangeRegistrationNickname{.newNickname = "Ilse"}, "victim");
  Ask(SaveUsersProgress{.userId = victim_, .dataObject = R"({"Level":7})"}, "victim");
  const Player victim(server, victim_);
  const LogLines quiet;
  std::string frame;
  for (int i = 0; i < (kMemoryChecks ? 500 : 2000); ++i) {
    if (frame.empty() || chance_.Below(8)) frame = RandomRequest();  // else sends the last one again
    std::string who;
    const std::string answer = server.Answer(frame, &who);
    ASSERT_NE(::StatusOf(Json::Parse(answer)["result"]["response"]["value"]), ErrorCode::InternalServerError) << frame;
    ASSERT_NE(who, victim_) << frame;
    for (const char* ticker : {"BHARD", "PHARD", "HARD", "WHARD", "USDT", "WUSDT"}) {
      const Decimal amount = Player(server, who).Balance(ticker);
      ASSERT_TRUE(amount >= 0 && amount < 1000) << amount.ToString() << " " << ticker << " by " << frame;
    }
  }
  EXPECT_EQ(victim.Balance("BHARD"), 100);
  EXPECT_EQ(victim.Get<std::string>("nickname"), "Ilse");
  EXPECT_EQ(victim.Get<std::string>("progress"), R"({"Level":7})");
}
