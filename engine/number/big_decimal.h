// A decimal number of any size, for incomes, speeds and multipliers. It is exact, except that endless quotients are cut
// after 100 places. Zeros at the end are kept: 1.50 * 2.0 is 3.000.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/number/big_integer.h"
#include "engine/number/decimal.h"

class BigDecimal {
 public:
  BigDecimal() = default;
  BigDecimal(BigInteger mantissa, std::int32_t places = 0) : mantissa_(std::move(mantissa)), places_(places) {}
  template <std::integral N>
  BigDecimal(N value) : mantissa_(value) {}
  BigDecimal(double value);  // exactly what the double holds: 0.1 has 55 places
  BigDecimal(float value) : BigDecimal(static_cast<double>(value)) {}
  BigDecimal(const Decimal& value);

  static BigDecimal Parse(std::string_view text);
  std::string ToString() const;

  const BigInteger& Mantissa() const { return mantissa_; }
  std::int32_t Places() const { return places_; }
  int Sign() const { return mantissa_.Sign(); }
  BigInteger GetWholePart() const;  // cut towards zero
  BigDecimal GetDecimals() const { return *this - BigDecimal(GetWholePart()); }
  BigDecimal Trimmed() const;  // without zeros at its end
  BigDecimal Pow(std::int64_t exponent) const;
  BigDecimal Abs() const { return Sign() < 0 ? -*this : *this; }
  double ToDouble() const;
  Decimal ToDecimal() const;  // throws std::overflow_error when it is too large

  friend BigDecimal operator+(const BigDecimal& a, const BigDecimal& b);
  friend BigDecimal operator-(const BigDecimal& a, const BigDecimal& b) { return a + -b; }
  friend BigDecimal operator*(const BigDecimal& a, const BigDecimal& b);
  friend BigDecimal operator/(const BigDecimal& a, const BigDecimal& b);
  friend BigDecimal operator%(const BigDecimal& a, const BigDecimal& b);
  BigDecimal operator-() const { return BigDecimal(-mantissa_, places_); }
  BigDecimal& operator+=(const BigDecimal& b) { return *this = *this + b; }
  BigDecimal& operator-=(const BigDecimal& b) { return *this = *this - b; }
  BigDecimal& operator*=(const BigDecimal& b) { return *this = *this * b; }

  // Ordered by number; equal only when written alike: 1.0 is neither less nor greater than 1, yet not equal to it.
  bool operator==(const BigDecimal& other) const { return places_ == other.places_ && mantissa_ == other.mantissa_; }
  std::weak_ordering operator<=>(const BigDecimal& other) const;

 private:
  BigInteger mantissa_;
  std::int32_t places_ = 0;
};

// {"bigInt":"1250","decimalCount":2}; a plain number or text is read as well.
void ReadValue(const Json& json, BigDecimal& value);
void WriteValue(std::string& out, const BigDecimal& value);
