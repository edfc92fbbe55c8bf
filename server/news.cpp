// The island's newspaper. GameServer::Page brings its pictures.
#include "engine/record/describe.h"
#include "engine/record/table.h"
#include "game/news/requests.h"
#include "server/server.h"

namespace {
struct NewsRow {
  std::string Language;
  NewsOption News;
};
}  // namespace
RECORD(NewsRow, Language, News)
TABLE(NewsRow, "News")

namespace {
// Brings one new article each day, followed by the articles of the last days.
const Answer<NewsDate> kNews = [](Player& player, const NewsDate& ask) -> NewsValue {
  static const Table<NewsRow> all;
  const std::string language = all.Find(&NewsRow::Language, ask.language) ? ask.language : "English";
  std::vector<NewsOption> written;
  for (const NewsRow& row : all.Rows()) {
    if (row.Language == language) written.push_back(row.News);
  }
  constexpr int kPages = 4;
  NewsValue paper;
  for (int day = static_cast<int>(player.Today()); std::ssize(paper.gameNews) < kPages; --day) {
    paper.gameNews.push_back(written[day % written.size()]);
    paper.gameNews.back().id = day;
  }
  return paper;
};

const Answer<CheckNewsId> kSeen = [](Player&, const CheckNewsId&) -> Nothing { return {}; };
}  // namespace
