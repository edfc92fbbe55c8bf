// RECORD lists the fields of a record for JSON. One .cpp has it, outside of any namespace, above the first use:
//
//   RECORD(LocationVo, Id, Name)
//   RECORD_WITH_BASE(UserInfoValue, AValue, nickname, science)
//   RECORD(Migratable, (Version, "__version"))              // where JSON calls a field by another name
#pragma once
#include <cstddef>

#include "engine/record/json.h"
#include "engine/type_name.h"

#define RECORD(T, ...)                                                                 \
  template <>                                                                          \
  const RecordType& RecordOf<T>::Type() {                                              \
    static const RecordType type(NameOf<T>(), nullptr, {RECORD_EACH(T, __VA_ARGS__)}); \
    return type;                                                                       \
  }

// `Base` is the first base of T.
#define RECORD_WITH_BASE(T, Base, ...)                                                                    \
  template <>                                                                                             \
  const RecordType& RecordOf<T>::Type() {                                                                 \
    static_assert(std::is_base_of_v<Base, T> && std::is_polymorphic_v<Base> == std::is_polymorphic_v<T>); \
    static const RecordType type(NameOf<T>(), &RecordOf<Base>::Type(), {RECORD_EACH(T, __VA_ARGS__)});    \
    return type;                                                                                          \
  }

// The compiler warns of offsetof in a record with a base. But it works, as long as no base is virtual.
#pragma GCC diagnostic ignored "-Winvalid-offsetof"

// RECORD_EACH(T, a, (b, "c")) is a RecordType::Field for each, for up to 250 of them.
#define RECORD_EACH(T, ...) __VA_OPT__(RECORD_EXPAND(RECORD_STEP(T, __VA_ARGS__)))
#define RECORD_STEP(T, field, ...) RECORD_ONE(T, field) __VA_OPT__(, RECORD_AGAIN RECORD_PARENS(T, __VA_ARGS__))
#define RECORD_AGAIN() RECORD_STEP
#define RECORD_PARENS ()
#define RECORD_EXPAND(...) RECORD_EXPAND3(RECORD_EXPAND3(RECORD_EXPAND3(RECORD_EXPAND3(__VA_ARGS__))))
#define RECORD_EXPAND3(...) RECORD_EXPAND2(RECORD_EXPAND2(RECORD_EXPAND2(RECORD_EXPAND2(__VA_ARGS__))))
#define RECORD_EXPAND2(...) RECORD_EXPAND1(RECORD_EXPAND1(RECORD_EXPAND1(RECORD_EXPAND1(__VA_ARGS__))))
#define RECORD_EXPAND1(...) __VA_ARGS__
// RECORD_IF_PAIR stands before the field. If the field is a pair in brackets, this becomes a macro call, which puts
// RECORD_NAMED into second place instead of RECORD_PLAIN.
#define RECORD_ONE(T, field) RECORD_SECOND(RECORD_IF_PAIR field, RECORD_PLAIN, )(T, field)
#define RECORD_IF_PAIR(...) , RECORD_NAMED
#define RECORD_SECOND(...) RECORD_SECOND_OF(__VA_ARGS__)
#define RECORD_SECOND_OF(first, second, ...) second
#define RECORD_PLAIN(T, field) RECORD_FIELD(T, field, #field)
#define RECORD_NAMED(T, pair) RECORD_NAMED_AS(T, RECORD_EXPAND1 pair)
#define RECORD_NAMED_AS(...) RECORD_FIELD(__VA_ARGS__)
#define RECORD_FIELD(T, field, name) \
  { name, offsetof(T, field), &json::kCodec<decltype(T::field)> }
