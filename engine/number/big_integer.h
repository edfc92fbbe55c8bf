// A whole number of any size. Division and remainder cut towards zero.
#pragma once
#include <compare>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

class Json;

class BigInteger {
 public:
  BigInteger() : BigInteger(std::int64_t{0}) {}
  template <std::integral N>
  BigInteger(N value)
      : BigInteger(static_cast<std::conditional_t<std::is_signed_v<N>, std::int64_t, std::uint64_t>>(value)) {}
  BigInteger(std::int64_t value);
  BigInteger(std::uint64_t value);
  BigInteger(const BigInteger& other);
  BigInteger(BigInteger&& other) noexcept;
  BigInteger& operator=(const BigInteger& other);
  BigInteger& operator=(BigInteger&& other) noexcept;
  ~BigInteger();

  // Digits with an optional sign; anything else throws.
  static BigInteger Parse(std::string_view text);
  std::string ToString() const;

  int Sign() const;
  // Throws std::overflow_error when the value does not fit.
  std::int64_t ToInt64() const;
  double ToDouble() const;

  BigInteger& operator+=(const BigInteger& other);
  BigInteger& operator-=(const BigInteger& other);
  BigInteger& operator*=(const BigInteger& other);
  BigInteger& operator/=(const BigInteger& other);
  BigInteger& operator%=(const BigInteger& other);
  friend BigInteger operator+(BigInteger a, const BigInteger& b) { return a += b; }
  friend BigInteger operator-(BigInteger a, const BigInteger& b) { return a -= b; }
  friend BigInteger operator*(BigInteger a, const BigInteger& b) { return a *= b; }
  friend BigInteger operator/(BigInteger a, const BigInteger& b) { return a /= b; }
  friend BigInteger operator%(BigInteger a, const BigInteger& b) { return a %= b; }
  BigInteger operator-() const;
  BigInteger ShiftedLeft(unsigned bits) const;
  bool operator==(const BigInteger& other) const { return (*this <=> other) == 0; }
  std::strong_ordering operator<=>(const BigInteger& other) const;

  static const BigInteger& PowerOfTen(std::size_t exponent);

 private:
  friend struct BigIntegerAccess;
  alignas(16) std::byte store_[32];  // a cpp_int of boost, whose slow headers only the .cpp includes
};

void ReadValue(const Json& json, BigInteger& value);
void WriteValue(std::string& out, const BigInteger& value);
template <>
struct std::hash<BigInteger> {
  std::size_t operator()(const BigInteger& n) const noexcept { return std::hash<std::string>()(n.ToString()); }
};
