// For the one .cpp that knows how a record reads as JSON:
//
//   RECORD(LocationVo, Id, Name)
//   RECORD_WITH_BASE(UserInfoValue, ReplyValue, nickname, science)
//
// Where JSON calls a field by another name, the record has
//   static constexpr std::string_view JsonName(std::string_view field);
#pragma once
#include "engine/record/json.h"
#include "engine/type_name.h"

namespace json {
template <class T>
constexpr std::string_view FieldName(std::string_view field) {
  if constexpr (requires { T::JsonName(field); }) {
    return T::JsonName(field);
  } else {
    return field;
  }
}
template <class T, auto Member>
RecordType::Field FieldOf(std::string_view name) {
  return {FieldName<T>(name), [](const Json& json, void* record) { ReadValue(json, static_cast<T*>(record)->*Member); },
          [](std::string& out, const void* record) { WriteValue(out, static_cast<const T*>(record)->*Member); }};
}
inline std::vector<RecordType::Field> Both(std::vector<RecordType::Field> base, std::vector<RecordType::Field> own) {
  base.insert(base.end(), own.begin(), own.end());
  return base;
}
}  // namespace json

// RECORD_EACH(T, a, b, c) is FieldOf(a), FieldOf(b), FieldOf(c), for up to 250 names.
#define RECORD_PARENS ()
#define RECORD_EXPAND(...) RECORD_EXPAND3(RECORD_EXPAND3(RECORD_EXPAND3(RECORD_EXPAND3(__VA_ARGS__))))
#define RECORD_EXPAND3(...) RECORD_EXPAND2(RECORD_EXPAND2(RECORD_EXPAND2(RECORD_EXPAND2(__VA_ARGS__))))
#define RECORD_EXPAND2(...) RECORD_EXPAND1(RECORD_EXPAND1(RECORD_EXPAND1(RECORD_EXPAND1(__VA_ARGS__))))
#define RECORD_EXPAND1(...) __VA_ARGS__
#define RECORD_EACH(T, ...) __VA_OPT__(RECORD_EXPAND(RECORD_ONE(T, __VA_ARGS__)))
#define RECORD_ONE(T, name, ...) \
  json::FieldOf<T, &T::name>(#name), __VA_OPT__(RECORD_NEXT RECORD_PARENS(T, __VA_ARGS__))
#define RECORD_NEXT() RECORD_ONE

#define RECORD(T, ...)                                                       \
  template <>                                                                \
  const RecordType& RecordOf<T>::Type() {                                    \
    static const RecordType type{NameOf<T>(), {RECORD_EACH(T, __VA_ARGS__)}}; \
    return type;                                                             \
  }

// The base is the first one of T. Its fields come first.
#define RECORD_WITH_BASE(T, Base, ...)                                                                            \
  template <>                                                                                                     \
  const RecordType& RecordOf<T>::Type() {                                                                         \
    static_assert(std::is_base_of_v<Base, T>);                                                                    \
    static const RecordType type{NameOf<T>(), json::Both(RecordOf<Base>::Type().fields, {RECORD_EACH(T, __VA_ARGS__)})}; \
    return type;                                                                                                  \
  }
