// What the client asks of the server about news from the makers of the game.
#pragma once
#include "game/core/net/protocol.h"

struct NewsOption {
  int id = 0;
  std::string title;
  std::string content;  // with tags: <b>, <link="https://...">
  std::string image;    // the picture's path in the storage
  bool operator==(const NewsOption&) const = default;
};
struct NewsValue {
  std::vector<NewsOption> gameNews;
};
struct NewsDate {
  static constexpr Route kRoute{"blog", "gameNews_getGameNews"};
  using Reply = NewsValue;
  std::string language;  // as Language names it; a server that doesn't know it answers in English
};
using SignalNewsInfo = Replied<NewsDate>;

struct CheckNewsId {  // reports that the player has seen this news
  static constexpr Route kRoute{"blog", "gameNews_addView", ReplyStyle::Silent};
  using Reply = Nothing;
  int id = 0;
};
