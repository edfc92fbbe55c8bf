#include "server/jackpots.h"

#include "engine/record/describe.h"
#include "game/bingo/requests.h"
#include "server/neighbours.h"
#include "server/rewards.h"

struct JackpotState {
  Decimal pool;                        // the amount at the beginning of this hour
  std::int64_t hour = 0;               // up to which the neighbours have played; 0: the jackpot is new
  std::vector<JackpotWinner> winners;  // the last one is the latest
};
RECORD(JackpotState, pool, hour, winners)

const JackpotsDatabase& Jackpots() {
  static const JackpotsDatabase jackpots;
  return jackpots;
}

namespace {
constexpr std::int64_t kLongAgo = 24 * 60;                       // hours
constexpr int kBoughtByNeighbours = 96, kPaidByNeighbours = 25;  // parcels an hour; zirn for each

class Pool {
 public:
  Pool(const Player& player, EJackpot jackpot)
      : settings_(Jackpots().Get(jackpot)),
        all_(player.Another("jackpots")),
        key_(std::to_string(static_cast<int>(jackpot))),
        state_(all_.Get<JackpotState>(key_)),
        now_(player.NowMs()) {
    const std::int64_t hour = now_ / kHourMs;
    if (state_.hour == hour) return;
    if (!state_.hour) state_.pool = settings_.StartPool;
    state_.hour = std::clamp(state_.hour, hour - kLongAgo, hour);
    while (state_.hour < hour) LetNeighboursPlay();
    Save();
  }
  // The pool, with what neighbours have paid into it since the hour began.
  Decimal Amount() const { return state_.pool + (PerHour() * (now_ % kHourMs) / kHourMs).Truncated(2); }
  std::int64_t LastWin() const { return state_.winners.empty() ? 0 : state_.winners.back().WinDate; }
  const std::vector<JackpotWinner>& Winners() const { return state_.winners; }
  void Feed(const Decimal& paid) { state_.pool += PartOf(paid); }
  Decimal Win(JackpotWinner winner) {
    winner.Reward = Amount();
    state_.winners.push_back(winner);
    if (std::ssize(state_.winners) > settings_.WinnersQuantity) state_.winners.erase(state_.winners.begin());
    // Amount() adds what neighbours have paid since the hour began. That was just won, so the new pool is lower by it.
    state_.pool = settings_.StartPool - (winner.Reward - state_.pool);
    return winner.Reward;
  }
  void Save() { all_.Set(key_, state_); }

 private:
  Decimal PartOf(const Decimal& paid) const { return paid * Decimal::From(settings_.PurchasePercent) / 100; }
  Decimal PerHour() const { return PartOf(kBoughtByNeighbours * kPaidByNeighbours); }
  // Adds what neighbours pay in an hour, and may let one win. The hour is the seed, so that the result never changes.
  void LetNeighboursPlay() {
    Random chance(static_cast<std::uint64_t>(++state_.hour));
    state_.pool += PerHour();
    if (chance.Share() >= kBoughtByNeighbours * settings_.Probability) return;
    static const std::vector<Neighbour> neighbours = Neighbours(1, 30);
    const auto has_won = [this](const Neighbour& one) {
      return FindRow(state_.winners, &JackpotWinner::UserId, one.id);
    };
    std::size_t drawn = chance.Below(static_cast<int>(neighbours.size()));
    for (std::size_t asked = 0; asked < neighbours.size() && has_won(neighbours[drawn]); ++asked)
      drawn = (drawn + 1) % neighbours.size();
    const Neighbour& lucky = neighbours[drawn];
    const std::int64_t now = std::exchange(now_, state_.hour * kHourMs);
    Win({lucky.id, 0, now_ / 1000, lucky.nickname, Player::kPlainMembership});
    now_ = now;
  }

  const JackpotVo& settings_;
  Player all_;
  std::string key_;
  JackpotState state_;
  std::int64_t now_;
};

template <class R>
JackpotPoolValue TellPool(Player& player, const R&) {
  const Pool pool(player, R::kJackpot);
  return {pool.Amount().ToString(), pool.LastWin()};
}
const Answer<GetLootboxJackpotPool> kPool = TellPool<GetLootboxJackpotPool>;
const Answer<GetBingoJackpotPool> kAlbumPool = TellPool<GetBingoJackpotPool>;
const Answer<GetLootboxJackpotWinnersInfo> kWinners =
    [](Player& player, const GetLootboxJackpotWinnersInfo&) -> JackpotWinnersInfoValue {
  return {Pool(player, EJackpot::Lootbox).Winners()};
};
const Answer<GetBingoJackpotWinnersInfo> kAlbumWinners =
    [](Player& player, const GetBingoJackpotWinnersInfo&) -> JackpotWinnersInfoValue {
  return {Pool(player, EJackpot::Bingo).Winners()};
};
}  // namespace

Decimal JackpotPoolOf(const Player& player, EJackpot jackpot) { return Pool(player, jackpot).Amount(); }

void FeedJackpot(const Player& player, EJackpot jackpot, const Decimal& paid) {
  Pool pool(player, jackpot);
  pool.Feed(paid);
  pool.Save();
}

Decimal PayJackpot(Player& player, EJackpot jackpot) {
  Pool pool(player, jackpot);
  const Decimal won = pool.Win({player.Id(), 0, player.NowMs() / 1000, player.Nickname(), player.Membership()});
  pool.Save();
  Grant(player, {ERewardType::Jackpot, won});
  return won;
}
