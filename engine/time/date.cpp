#include "engine/time/date.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <stdexcept>

namespace DateTimeHelper {
namespace {
using std::chrono::days;
using std::chrono::floor;
using std::chrono::milliseconds;
using Moment = std::chrono::sys_time<milliseconds>;

Moment MomentOf(std::int64_t ms) { return Moment(milliseconds(ms)); }
}  // namespace

std::int64_t StartOfDay(std::int64_t ms) { return Moment(floor<days>(MomentOf(ms))).time_since_epoch().count(); }

std::int64_t LocalDay(std::int64_t ms) {
  const std::time_t moment = floor<std::chrono::seconds>(MomentOf(ms)).time_since_epoch().count();
  std::tm local{};
  if (!localtime_r(&moment, &local)) throw std::runtime_error("no date for " + std::to_string(ms));
  const std::chrono::year_month_day date(std::chrono::year(local.tm_year + 1900), std::chrono::month(local.tm_mon + 1u),
                                         std::chrono::day(local.tm_mday));
  return std::chrono::sys_days(date).time_since_epoch().count();
}

// Searches the moment at which the date changes. It isn't always 00:00, as some zones change their clocks at midnight.
std::int64_t StartOfLocalDay(std::int64_t day) {
  constexpr std::int64_t day_ms = 86'400'000;
  std::int64_t before = (day - 1) * day_ms, start = (day + 1) * day_ms;  // no zone is a day away from UTC
  while (start - before > 1) {
    const std::int64_t middle = before + (start - before) / 2;
    (LocalDay(middle) < day ? before : start) = middle;
  }
  return start;
}

std::string ToText(std::int64_t ms) {
  const auto day = floor<days>(MomentOf(ms));
  const std::chrono::year_month_day date(day);
  const std::chrono::hh_mm_ss time(MomentOf(ms) - day);
  char text[64];
  std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02d.%03d0000Z", int(date.year()), unsigned(date.month()),
                unsigned(date.day()), int(time.hours().count()), int(time.minutes().count()),
                int(time.seconds().count()), int(time.subseconds().count()));
  return text;
}

std::optional<std::int64_t> FromText(std::string_view text) {
  constexpr std::string_view form = "0000-00-00T00:00:00.0000000Z";
  const auto fits = [](char c, char as) { return as == '0' ? c >= '0' && c <= '9' : c == as; };
  if (!std::equal(text.begin(), text.end(), form.begin(), form.end(), fits)) return std::nullopt;
  const auto number = [text](std::size_t at, std::size_t digits) {
    int n = 0;
    for (const char c : text.substr(at, digits)) n = n * 10 + (c - '0');
    return n;
  };
  const std::chrono::year_month_day date(std::chrono::year(number(0, 4)), std::chrono::month(unsigned(number(5, 2))),
                                         std::chrono::day(unsigned(number(8, 2))));
  if (!date.ok() || number(11, 2) > 23 || number(14, 2) > 59 || number(17, 2) > 59) return std::nullopt;
  const std::int64_t day = std::chrono::sys_days(date).time_since_epoch().count();
  return (((day * 24 + number(11, 2)) * 60 + number(14, 2)) * 60 + number(17, 2)) * 1000 + number(20, 3);
}

std::string Span(std::string_view pattern, std::int64_t seconds) {
  seconds = std::max<std::int64_t>(seconds, 0);
  const std::pair<char, std::int64_t> parts[] = {{'d', seconds / 86'400},
                                                 {'h', seconds / 3600 % 24},
                                                 {'H', seconds / 3600},
                                                 {'m', seconds / 60 % 60},
                                                 {'s', seconds % 60}};
  std::string text;
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    const auto* part = std::ranges::find(parts, pattern[i], &std::pair<char, std::int64_t>::first);
    if (part != std::end(parts)) {
      if (part->second < 10) text += '0';
      text += std::to_string(part->second);
      ++i;  // skips the second letter of "dd", "hh", ...
    } else {
      if (pattern[i] == '\\' && i + 1 < pattern.size()) ++i;
      text += pattern[i];
    }
  }
  return text;
}
}  // namespace DateTimeHelper
