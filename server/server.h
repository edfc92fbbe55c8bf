// The game server, for one machine: it keeps the money. It takes a frame and gives the answer; who carries them is not its
// business (qt/net.h lends it sockets).
//
// What it answers stands in one file for each feature:
//
//   const Answer<BuyTobb> kBuyTobb = [](Player& player, const BuyTobb& ask) -> BuyTobbValue {
//     player.Charge(ask.price);                       // refuses what can't be paid
//     return {.Price = ask.price, .TobbId = ask.tobbId};
//   };
//
// An answer runs as one step: what it refuses or fails at leaves nothing behind. One that draws something which the game
// hands over names that in its `receipt.Goods`, so that it arrives even when the answer doesn't.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/number/decimal.h"
#include "engine/random.h"
#include "engine/record/json.h"
#include "engine/time/date.h"
#include "game/core/net/protocol.h"
#include "server/ledger.h"
#include "server/ranking.h"

// Thrown by an answer that says no.
struct Refusal {
  ErrorCode code;
  bool keep = false;  // what it changed stays: a count of wrong passwords, say
};

// Letters and digits that nobody can guess.
std::string Secret(int letters);

constexpr std::int64_t kHourMs = 3'600'000, kDayMs = 24 * kHourMs;  // two days a year have an hour more or less

class GameServer;

// The account behind a request, as the connection's own words name it: never as a parameter does.
class Player {
 public:
  Player(GameServer& server, std::string user, std::string device = {}, int app = 0)
      : server_(server), user_(std::move(user)), device_(std::move(device)), app_(app) {}
  const std::string& Id() const { return user_; }
  const std::string& Device() const { return device_; }
  int App() const { return app_; }  // which game of the family is asking
  Player Another(const std::string& user) const { return {server_, user}; }

  // What the server remembers of the player, under any name. What can't be read is kept aside, under `key`.damaged; the
  // store's second copy may have it as it was, else there is none.
  template <class T>
  T Get(std::string_view key, T otherwise = {}) const {
    Read(key, [&otherwise](const std::string& text) { otherwise = FromJson<T>(text); });
    return otherwise;
  }
  template <class T>
  void Set(std::string_view key, const T& value) {
    Write(key, ToJson(value));
  }
  // The same for one day: tomorrow it is as new. The day before stays, too, in case that only the clock was wrong.
  template <class T>
  T GetToday(const std::string& key) const {
    for (const std::string& one : {key, key + ".before"}) {
      if (Get<std::int64_t>(one + ".day") == Today()) return Get<T>(one);
    }
    return {};
  }
  template <class T>
  void SetToday(const std::string& key, const T& value) {
    if (const auto day = Get<std::int64_t>(key + ".day"); day != Today()) {
      Set(key + ".before.day", day);
      Set(key + ".before", Get<T>(key));
    }
    Set(key + ".day", Today());
    Set(key, value);
  }

  // All players who have this key, by the number under it. It is sorted once, and then follows what is written.
  template <class Number>
  const Ranking<Number>& Ranked(const std::string& key) const;

  // What several files read or write.
  static constexpr std::string_view kBestUnit = "bestUnit";  // that the game has spoken of
  static constexpr std::string_view kEmail = "email", kNickname = "nickname", kScience = "science";
  static constexpr std::string_view kPlace = "place";  // on the map
  std::string Nickname() const;

  Decimal Balance(std::string_view ticker) const;
  void Credit(std::string_view ticker, const Decimal& amount);
  // Takes hard currency, from what was given before what was bought. Refuses when there is not enough.
  void Charge(const Decimal& price);
  // The answer to a purchase: the same as before when it was made already.
  std::string BuyOnce(const Receipt& receipt, const std::string& user, const std::function<std::string()>& buy);

  // What the player has not asked for; heard by those who are there.
  template <class R>
  void Tell(const typename R::Reply& value) const {
    Tell(RequestOf<R>::Row().route, ToJson(value));
  }

  bool IsAuthorized() const;
  static constexpr int kPlainMembership = 2;
  int Membership() const;     // that runs now (server/memberships.h)
  bool HasFullPurse() const;  // as a new player
  // Refuses what only a signed-in player may do.
  void NeedAccount() const;

  std::int64_t NowMs() const;
  bool KnowsTime() const;  // else it goes on from the last one that was known
  // Days since 1970, as the server's place counts them: players on its machine have the same midnight. A day begins a moment
  // early, as the player's clock may be ahead.
  std::int64_t Today() const { return DateTimeHelper::LocalDay(NowMs() + kEarly); }
  std::int64_t Midnight() const { return DateTimeHelper::NextMidnight(NowMs() + kEarly); }  // at the end of today
  std::int64_t Week() const { return (Today() + 3) / 7; }  // since 1970, from Monday to Sunday
  std::int64_t EndOfWeek() const { return DateTimeHelper::StartOfLocalDay(7 * (Week() + 1) - 3); }
  // How much hard currency the player spent in that week.
  Decimal Spent(std::int64_t week) const;
  static std::string SpentKey(std::int64_t week) { return "spent." + std::to_string(week); }
  // When something was done; long ago, when that lies ahead: the clock was wrong at the time.
  std::int64_t Past(std::int64_t ms) const { return ms > NowMs() + 60'000 ? 0 : ms; }
  // Whether so much time has passed. True a moment early, as a day begins early.
  bool HavePassed(std::int64_t ms, std::int64_t since) const { return NowMs() - Past(since) >= ms - kEarly; }
  Random& Chance() const;
  void SendMail(const std::string& to, const std::string& text) const;
  Ledger& All() const;  // for what belongs to nobody alone
  // Another player begins on this device, or the same one again. Who has no e-mail to sign in with waits here meanwhile.
  void BecomeOnDevice(const std::string& user) const;
  // The device goes back to who waits, or else to a new player. Who has no e-mail stays: nobody could find them again.
  bool LeaveDevice() const;
  // Whether nothing is known of the player, nor who was here before: the device or the store have lost their memory.
  bool IsUnheardOf() const;
  // Whether no device and no e-mail address leads to `last` any more, who played here: a damaged store has forgotten that, and
  // may take the device for that of somebody who had left.
  bool HasLost(const std::string& last) const;
  std::string BecomeNewOnDevice() const;

 private:
  static constexpr std::int64_t kEarly = 2000;  // ms
  void Read(std::string_view key, const std::function<void(const std::string&)>& take) const;
  void Write(std::string_view key, const std::string& json);
  void Tell(const Route& route, const std::string& value) const;
  GameServer& server_;
  std::string user_, device_;
  int app_;
};

struct AnswerRow {
  std::string key;
  bool bare;  // the reply is a single value: a refusal is `false`
  std::string (*answer)(const void* function, Player& player, const Json& params);
  const void* function;
  std::string (*blank)();  // all that can be asked, with nothing in it
};
std::vector<AnswerRow>& AnswerRows();

template <class R>
class Answer {
 public:
  using Function = std::function<typename R::Reply(Player&, const R&)>;
  template <class F>
  Answer(F function) : function_(std::move(function)) {
    AnswerRows().push_back({RequestOf<R>::Row().route.Key(), !std::is_class_v<typename R::Reply>, &Call, this,
                            [] { return ToJson(R{}); }});
  }
  Answer(const Answer&) = delete;

 private:
  static std::string Call(const void* self, Player& player, const Json& params) {
    const R ask = params ? params.AsAsked<R>() : R{};
    const auto value = [&] { return static_cast<const Answer*>(self)->function_(player, ask); };
    if constexpr (requires { ask.receipt; }) {
      Receipt receipt = ask.receipt;
      return player.BuyOnce(receipt, ask.userId, [&] {
        typename R::Reply bought = value();
        if constexpr (requires { bought.receipt; }) {
          receipt.Goods = bought.receipt.Goods;
          bought.receipt = receipt;  // by which the game knows that it has arrived
        }
        return ToJson(bought);
      });
    } else {
      constexpr bool pays = requires { std::declval<typename R::Reply>().receipt; };
      static_assert(!pays, "the request needs a receipt, too");
      return ToJson(value());
    }
  }
  Function function_;
};

class GameServer {
 public:
  // Keeps its players in this file; without a name, in memory.
  explicit GameServer(const std::string& file = {}, std::uint64_t seed = std::random_device()());

  // The frame to send back; empty for one that is dropped. `player` becomes who has asked. Called from one thread at a time.
  std::string Answer(std::string_view frame, std::string* player = nullptr);
  // Frames that nobody asked for, and for whom. Whoever carries the answers takes these too.
  struct Told {
    std::string player, frame;
  };
  std::vector<Told> told;
  // What a plain web request gets, by its path.
  std::string Page(std::string_view path) const;

  // A device that has lost its clock shows a date long ago: then the time goes on from the last one that is known.
  std::int64_t NowMs() const;
  bool KnowsTime() const;
  Ledger& Data() { return ledger_; }
  // Letters that a real server would send. They lie beside the store, in <store>.outbox.txt.
  void SendMail(const std::string& to, const std::string& text);
  std::vector<std::pair<std::string, std::string>> outbox;  // to whom, and what

  // Only tests reach these.
  struct Switches {
    std::string fail, ignore;                              // a route's key, or "*"
    std::map<std::string, std::string, std::less<>> says;  // instead of its own answer, by a route's key
    std::int64_t clock_ahead_ms = 0;
    // The same for all servers of a test program.
    static inline std::int64_t machine_ahead_ms = 0;
    static inline unsigned long password_cost = 0;  // of hashing one; 0: as the system likes it, 1: the quickest
    bool full_purse = true;  // new players have a little of every kind of money, and not the bonus alone
    bool technical_works = false;
  } switches;
  Random chance;  // what every answer draws from: chance.next = {0.5f}

 private:
  friend class Player;
  static constexpr std::size_t kMostRankings = 8;
  std::map<std::string, std::unique_ptr<AnyRanking>, std::less<>> rankings_;  // by their keys
  bool ranked_anew_ = false;                                                  // by this step
  // The value of an answer. It is worked out as a whole, or nothing of it is kept.
  std::string Step(const AnswerRow& row, const Json& frame, const std::string& device, std::string* who);
  std::int64_t DeviceMs() const;
  void KeepTime();
  std::string NewUser();
  std::string file_;
  Ledger ledger_;
  // The time of the last step, what the device's clock said then, and the time that the store has.
  std::int64_t last_ms_ = 0, at_device_ms_ = 0, kept_ms_ = 0;
};

template <class Number>
const Ranking<Number>& Player::Ranked(const std::string& key) const {
  auto& rankings = server_.rankings_;
  auto known = rankings.find(key);
  if (known == rankings.end()) {
    if (rankings.size() == GameServer::kMostRankings) rankings.clear();  // of weeks that are over
    std::vector<typename Ranking<Number>::Entry> all;
    for (const std::string& id : All().Everybody(key)) all.push_back({Another(id).Get<Number>(key), id});
    known = rankings.emplace(key, std::make_unique<Ranking<Number>>(std::move(all))).first;
  }
  return static_cast<const Ranking<Number>&>(*known->second);
}
