// The island's newspaper. Its pictures lie in the storage: GameServer::Page.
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
const Answer<NewsDate> kNews = [](Player&, const NewsDate& ask) -> NewsValue {
  static const Table<NewsRow> all;
  const std::string language = all.Find(&NewsRow::Language, ask.language) ? ask.language : "English";
  NewsValue paper;
  for (const NewsRow& row : all.Rows()) {
    if (row.Language == language) paper.gameNews.push_back(row.News);
  }
  return paper;
};

const Answer<CheckNewsId> kSeen = [](Player&, const CheckNewsId&) -> Nothing { return {}; };
}  // namespace
