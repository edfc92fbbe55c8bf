// Times as numbers and as texts. Times are counted in milliseconds since 1970 (UTC), spans in seconds.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace DateTimeHelper {
// Some saved and sent times are in ticks: steps of 100 ns since the start of the year 1.
constexpr std::int64_t ToTicks(std::int64_t ms) { return (ms + 62'135'596'800'000) * 10'000; }
constexpr std::int64_t ToSeconds(std::int64_t ms) { return ms / 1000; }
std::int64_t StartOfDay(std::int64_t ms);

// The number of days since 1970 in the time zone of this machine. A day lasts from midnight to midnight, so it is an
// hour longer or shorter when the clocks change.
std::int64_t LocalDay(std::int64_t ms);
std::int64_t StartOfLocalDay(std::int64_t day);
inline std::int64_t NextMidnight(std::int64_t ms) { return StartOfLocalDay(LocalDay(ms) + 1); }

// "2026-01-31T12:00:00.0000000Z": how a moment is kept as text. Reading takes exactly this form.
std::string ToText(std::int64_t ms);
std::optional<std::int64_t> FromText(std::string_view text);

// Fills a pattern with a span: dd is days, hh the hours beside them (0 to 23), HH all hours, mm minutes, ss seconds,
// each with two digits or more; the character behind a "\" stands for itself. A span that is over shows zeros.
std::string Span(std::string_view pattern, std::int64_t seconds);

inline constexpr std::string_view TimeColon_HH_MM_SS = R"(hh\:mm\:ss)";        // 05:07:09
inline constexpr std::string_view TimeColon_MM_SS = R"(mm\:ss)";               // 07:09
inline constexpr std::string_view TimeSpace_DD_HH_MM = R"(dd\d\ hh\h\ mm\m)";  // 01d 05h 07m
inline constexpr std::string_view TimeSpace_DD_HH = R"(dd\d\ hh\h)";           // 01d 05h
inline constexpr std::string_view TimeSpace_HH_MM_SS = R"(hh\h\ mm\m\ ss\s)";  // 05h 07m 09s
inline constexpr std::string_view TimeSpace_HH_MM = R"(hh\h\ mm\m)";           // 05h 07m
inline constexpr std::string_view TimeSpace_MM_SS = R"(mm\m\ ss\s)";           // 07m 09s
inline constexpr std::string_view TimeSpin_HH_MM_SS = R"(hh\h\:mm\m\:ss\s)";   // 05h:07m:09s

// 29:07:09 for a day and five hours.
inline std::string ToColonString_HH_MM_SS(std::int64_t seconds) { return Span(R"(HH\:mm\:ss)", seconds); }
inline std::string ToSpaceString_DD_HH_MM(std::int64_t seconds) { return Span(TimeSpace_DD_HH_MM, seconds); }
// Days and hours, or hours and minutes on the last day.
inline std::string ToSpaceStringCheckActualTime(std::int64_t seconds) {
  return Span(seconds < 86'400 ? TimeSpace_HH_MM : TimeSpace_DD_HH, seconds);
}
}  // namespace DateTimeHelper
