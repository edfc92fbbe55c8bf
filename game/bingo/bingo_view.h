// The season's album on the screen.
#pragma once
#include "engine/element/list.h"
#include "game/bingo/bingo.h"
#include "game/core/help/help_pages.h"
#include "game/core/windows/notification_dot.h"

struct BingoNftItemView : View {
  Button card{this, "card"};  // with its picture; can be pressed when the player owns it
  Number rarity{this, "rarity"};
  Text name{this, "name"}, amount{this, "amount"};
  NotificationDot notification{this, "notification"};
};
struct BingoCraftButtonView : View {
  Button craft{this, "craft"};  // its caption is the reward
  Toggle all{this, "all"};      // this line is the whole album
  Toggle waits{this, "waits"};  // the line is complete, but the whole album can be sent off instead
};
// `own` is the player's copy of the card, or nullptr.
void ShowCard(BingoNftItemView& cell, const BingoItemVo& card, const BingoNFTEntity* own,
              const LocalizationProvider& texts);
inline std::string NameOfSeason(int id) { return "Postcard.Season." + std::to_string(id); }  // the key of its text
struct SignalOpenBingoNftDetail {
  int Card = 0;
};

// Nine places, three by three. Lines: one for each row, then for each column, then for all.
struct BingoView : View {
  List<BingoNftItemView> cards{this, "cards"};
  List<BingoCraftButtonView> lines{this, "lines"};
  Text season{this, "season"}, name{this, "name"}, timer{this, "timer"};
  Toggle open{this, "open"};    // the season runs
  Text closed{this, "closed"};  // shown between seasons: how long until the next one
  Button close{this, "close"}, info{this, "info"}, lootboxes{this, "lootboxes"};
  Button inventory{this, "inventory"}, leaderboard{this, "leaderboard"};
};

// All postcards of the player, by season.
struct SeasonNFTBingoView : View {
  Text season{this, "season"};
  List<BingoNftItemView> cards{this, "cards"};
};
struct BingoNftInventoryView : View {
  Button close{this, "close"}, info{this, "info"};
  List<SeasonNFTBingoView> seasons{this, "seasons"};
};

struct BingoNftDetailView : View {
  Button close{this, "close"};
  Image card{this, "card"};
  Number rarity{this, "rarity"};
  Text name{this, "name"}, season{this, "season"}, quote{this, "quote"};
};

struct ConfirmCraftView : View {
  Text description{this, "description"}, reward{this, "reward"};
  Button ok{this, "ok"}, close{this, "close"};
};

struct BingoInfoView : HelpPagesView {};

struct BingoSeasonStartView : View {
  Button close{this, "close"};
  Text season{this, "season"}, name{this, "name"}, letter{this, "letter"};
  List<BingoNftItemView> cards{this, "cards"};  // the first row of the season's album
};
