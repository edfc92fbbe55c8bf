// The identity of an item, a slot or a skill: unique within its kind for the whole run.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

struct Uid {
  std::int32_t _value = -1;

  static const Uid Empty;  // stands for no item, slot or skill

  constexpr Uid() = default;
  constexpr explicit Uid(std::int32_t value) : _value(value) {}
  constexpr explicit operator std::int32_t() const { return _value; }
  constexpr bool operator==(const Uid&) const = default;
  constexpr auto operator<=>(const Uid&) const = default;
  constexpr Uid operator+(std::int32_t n) const { return Uid(_value + n); }
  constexpr Uid operator-(std::int32_t n) const { return Uid(_value - n); }
  constexpr Uid operator+(Uid other) const { return *this + other._value; }
  constexpr Uid operator-(Uid other) const { return *this - other._value; }
  std::string ToString() const { return "Uid #" + std::to_string(_value); }
};
inline constexpr Uid Uid::Empty{};

template <>
struct std::hash<Uid> {
  std::size_t operator()(Uid uid) const noexcept { return std::hash<std::int32_t>()(uid._value); }
};
