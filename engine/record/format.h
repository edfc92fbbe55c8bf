// Fills the places of a text: Format("{0} of {1}", {"3", "5"}) is "3 of 5". Texts come from translators: a place
// without a value stays as it is, and nothing here ever fails.
#pragma once
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class FormatValue {
 public:
  FormatValue(std::string text) : value_(std::move(text)) {}
  FormatValue(std::string_view text) : value_(std::string(text)) {}
  FormatValue(const char* text) : value_(std::string(text)) {}
  template <class N>
  requires std::is_integral_v<N> FormatValue(N number) : value_(static_cast<std::int64_t>(number)) {}
  FormatValue(double number) : value_(number) {}

  // `how` is what stands behind the colon: "00" pads with zeros, "#,#" groups by thousands and shows nothing for zero,
  // "0.00" fixes the places.
  std::string Text(std::string_view how) const;

 private:
  std::variant<std::string, std::int64_t, double> value_;
};

std::string Format(std::string_view text, const std::vector<FormatValue>& values);

// 1234567 as "1 234 567".
std::string Grouped(std::string_view digits, char separator = ' ');
