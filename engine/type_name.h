// Gives each type a key (IdOf) and its name for messages (NameOf), without a list of types.
#pragma once
#include <string_view>
#include <type_traits>
#include <typeinfo>

using TypeId = const void*;
template <class T>
inline char kTypeMark = 0;
// Works for types that are only declared, unlike typeid.
template <class T>
constexpr TypeId IdOf() {
  return &kTypeMark<std::remove_cvref_t<T>>;
}

template <class T>
consteval std::string_view TextWith() {
  return __PRETTY_FUNCTION__;  // "... TextWith() [with T = board::Item; std::string_view = ...]"
}
inline constexpr std::size_t kBeforeType = TextWith<int>().find("T = ") + 4;
inline constexpr std::size_t kAroundType = TextWith<int>().size() - 3;
template <class T>
consteval std::string_view FindNameOf() {
  const std::string_view text = TextWith<T>().substr(kBeforeType, TextWith<T>().size() - kAroundType);
  const auto colons = text.substr(0, text.find('<')).rfind(':');
  return colons == text.npos ? text : text.substr(colons + 1);
}
// "Item" for struct board::Item.
template <class T>
constexpr std::string_view NameOf() {
  constexpr std::string_view name = FindNameOf<T>();
  return name;
}

// "ItemView" for an object of class board::ItemView: TypeNameOf(typeid(object)).
std::string_view TypeNameOf(const std::type_info& type);
