// What the client asks of the server about jackpots.
#pragma once
#include "engine/number/decimal.h"
#include "game/core/net/protocol.h"

enum class EJackpot { Lootbox = 0, Bingo = 1 };

struct JackpotPoolValue {
  std::string Pool;          // a decimal
  std::int64_t WinDate = 0;  // when the pool was last won, unix seconds; 0: never
};
struct GetLootboxJackpotPool {
  static constexpr Route kRoute{"torvanes", "lobby_getLootboxJackpotPool", ReplyStyle::OnSuccess};
  static constexpr EJackpot kJackpot = EJackpot::Lootbox;
  using Reply = JackpotPoolValue;
};
using SignalJackpotPool = Replied<GetLootboxJackpotPool>;

struct JackpotWinner {
  std::string UserId;
  Decimal Reward;
  std::int64_t WinDate = 0;
  std::string Nick;
  int StatusId = 0;  // the winner's membership
};
struct JackpotWinnersInfoValue {
  std::vector<JackpotWinner> Winners;
};
struct GetLootboxJackpotWinnersInfo {
  static constexpr Route kRoute{"torvanes", "lobby_getJackpotWinnersInfo", ReplyStyle::OnSuccess};
  using Reply = JackpotWinnersInfoValue;
  std::string userId;
};
