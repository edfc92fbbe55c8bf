// What the client asks of the server about the season's collection.
#pragma once
#include "game/core/net/protocol.h"
#include "game/jackpots/requests.h"

enum class ESeasonState { Closed, InProgress, AfterActivity };

struct BingoSeasonInfo {
  int SeasonId = 0;
  ESeasonState SeasonState = ESeasonState::Closed;
  std::int64_t LastUpdateTimeMs = 0, SeasonDurationMs = 0, SeasonStartDelayMs = 0;
};
struct BingoItem {
  int ItemId = 0, Amount = 0;
};
struct BingoDataValue {
  ::BingoSeasonInfo BingoSeasonInfo;
  std::vector<BingoItem> BingoItems;
};
struct GetBingoData {
  static constexpr Route kRoute{"torvanes", "lobby_getBingoData"};
  using Reply = BingoDataValue;
  std::string userId;
};
using SignalBingoData = Replied<GetBingoData>;

// Sends the cards of a whole line off. The server takes them and pays.
struct CraftBingoRecipeValues {
  int BingoReceiptId = 0;
  std::string HardRewardAmount, JackpotRewardAmount;  // decimals; no jackpot: empty
};
struct CraftBingoRecipe {
  static constexpr Route kRoute{"torvanes", "lobby_craftBingoRecipe", ReplyStyle::OrError};
  using Reply = CraftBingoRecipeValues;
  std::string userId;
  int recipeId = 0;
  Receipt receipt;
};
using SignalBingoCraftResult = Replied<CraftBingoRecipe>;

struct GetBingoJackpotPool {
  static constexpr Route kRoute{"torvanes", "lobby_getBingoJackpotPool", ReplyStyle::OnSuccess};
  static constexpr EJackpot kJackpot = EJackpot::Bingo;
  using Reply = JackpotPoolValue;
};
struct GetBingoJackpotWinnersInfo {
  static constexpr Route kRoute{"torvanes", "lobby_getBingoJackpotWinnersInfo", ReplyStyle::OnSuccess};
  using Reply = JackpotWinnersInfoValue;
  std::string userId;
};
