#include "engine/record/format.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

std::string Grouped(std::string_view digits, char separator) {
  std::string out;
  const std::size_t sign = digits.starts_with('-') ? 1 : 0;
  const std::size_t whole = std::min(digits.find('.'), digits.size());
  for (std::size_t i = 0; i < digits.size(); ++i) {
    if (i > sign && i < whole && (whole - i) % 3 == 0) out += separator;
    out += digits[i];
  }
  return out;
}

std::string FormatValue::Text(std::string_view how) const {
  if (const auto* text = std::get_if<std::string>(&value_)) return *text;
  const auto places = how.find('.') == how.npos ? 0 : how.size() - how.find('.') - 1;
  char buffer[400];
  if (const auto* whole = std::get_if<std::int64_t>(&value_); whole && !places) {
    if (how == "#,#") return *whole ? Grouped(std::to_string(*whole), ',') : "";
    const bool zeros = !how.empty() && how.find_first_not_of('0') == how.npos;
    std::snprintf(buffer, sizeof buffer, "%0*lld", zeros ? static_cast<int>(std::min<std::size_t>(how.size(), 30)) : 1,
                  static_cast<long long>(*whole));
    return buffer;
  }
  const double number = std::holds_alternative<double>(value_) ? std::get<double>(value_)
                                                               : static_cast<double>(std::get<std::int64_t>(value_));
  if (how.empty()) return std::string(buffer, std::to_chars(buffer, buffer + sizeof buffer, number).ptr);
  std::snprintf(buffer, sizeof buffer, "%.*f", static_cast<int>(std::min<std::size_t>(places, 30)), number);
  return buffer;
}

std::string Format(std::string_view text, const std::vector<FormatValue>& values) {
  std::string out;
  while (!text.empty()) {
    const std::size_t open = text.find('{');
    const std::size_t close = open == text.npos ? text.npos : text.find('}', open);
    if (close == text.npos) break;
    out += text.substr(0, open);
    const std::string_view place = text.substr(open + 1, close - open - 1);
    std::size_t index = values.size();
    const auto [end, error] = std::from_chars(place.data(), place.data() + place.size(), index);
    const std::string_view rest = place.substr(end - place.data());
    if (error == std::errc() && index < values.size() && (rest.empty() || rest.front() == ':')) {
      out += values[index].Text(rest.empty() ? rest : rest.substr(1));
      text.remove_prefix(close + 1);
    } else {
      out += '{';
      text.remove_prefix(open + 1);
    }
  }
  return out.append(text);
}
