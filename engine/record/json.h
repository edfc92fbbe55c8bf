// Records to and from JSON.
//
//   struct LocationVo { int Id = 0; std::string Name; };       // in a header
//   RECORD(LocationVo, Id, Name)                               // in one .cpp, with engine/record/describe.h
//   auto location = FromJson<LocationVo>(R"({"Id":3})");       // anywhere
//
// Absent members keep their defaults, and so do those that are null; unknown ones are ignored. Enumerations are integers.
// Numbers keep every digit: a Decimal is read from the text as it stands.
#pragma once
#include <charconv>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// Says what is wrong, and where: "items[2].Price: expected a number in range, found "abc"".
class JsonError : public std::runtime_error {
 public:
  JsonError(std::string place, std::string what);
  // The same error, seen from one level further out.
  JsonError Within(std::string_view outer) const;

 private:
  std::string place_, what_;
};

// A parsed text, or a part of it. Parts share the text: all are cheap to copy and may go to another thread.
class Json {
 public:
  enum class Kind : std::uint8_t { Absent, Null, Bool, Number, Text, List, Record };

  Json() = default;
  static Json Parse(std::string_view text);

  Kind Is() const { return node_ ? node_->kind : Kind::Absent; }
  explicit operator bool() const { return Is() > Kind::Null; }
  // Parts that are not there are Absent, however deep one asks.
  Json operator[](std::string_view name) const;
  Json operator[](const char* name) const { return (*this)[std::string_view(name)]; }
  Json operator[](std::size_t index) const;
  std::size_t Count() const;

  // A text without its quotes and escapes; a number, true or false as it stands.
  std::string_view Text() const { return node_ ? node_->text : std::string_view(); }
  // What the part is called in the record that contains it.
  std::string_view Name() const { return node_ ? node_->name : std::string_view(); }
  std::int64_t Integer(std::int64_t otherwise = 0) const;
  // The part written as JSON again.
  std::string ToText() const;
  template <class T>
  T As() const;

  // Walks the parts of a list or a record.
  class Iterator {
   public:
    Iterator(const Json& in, std::size_t at) : in_(in), at_(at) {}
    Json operator*() const { return in_.At(at_); }
    Iterator& operator++();
    bool operator==(const Iterator& other) const { return at_ == other.at_; }

   private:
    const Json& in_;
    std::size_t at_;
  };
  Iterator begin() const;
  Iterator end() const;

 private:
  struct Node {
    std::string_view name, text;
    std::uint32_t next;  // the first node that is not part of this one
    Kind kind;
  };
  struct Document;
  Json(std::shared_ptr<const Document> document, const Node* node) : document_(std::move(document)), node_(node) {}
  Json At(std::size_t index) const;
  friend struct JsonBuilder;

  std::shared_ptr<const Document> document_;
  const Node* node_ = nullptr;
};

void WriteJsonText(std::string& out, std::string_view text);

// How a record is read and written. RECORD defines one for each type.
struct RecordType {
  struct Field {
    std::string_view name;
    void (*read)(const Json&, void*);
    void (*write)(std::string&, const void*);
  };
  std::string_view name;
  std::vector<Field> fields;  // those of the base first

  void Read(const Json& json, void* record) const;
  void Write(std::string& out, const void* record) const;
};
template <class T>
struct RecordOf {
  static const RecordType& Type();
};

namespace json {
[[noreturn]] void Wrong(const Json& json, std::string_view expected);

// Calls `read`; an error in it is told with the place it happened at.
template <class F>
void At(const std::string& place, F&& read) {
  try {
    read();
  } catch (const JsonError& error) {
    throw error.Within(place);
  }
}
// Writes the parts of a list or a record with commas between them.
template <class Parts, class F>
void Join(std::string& out, char open, char close, const Parts& parts, F&& write) {
  out += open;
  bool first = true;
  for (const auto& part : parts) {
    if (!std::exchange(first, false)) out += ',';
    write(part);
  }
  out += close;
}

template <class T>
inline constexpr bool kList = false;
template <class T>
inline constexpr bool kList<std::vector<T>> = true;
template <class T>
inline constexpr bool kOptional = false;
template <class T>
inline constexpr bool kOptional<std::optional<T>> = true;
template <class T>
inline constexpr bool kMap = false;
template <class T>
inline constexpr bool kMap<std::map<std::string, T>> = true;
}  // namespace json

// A value type of its own form (a Decimal, a Uid) has two functions of these names beside it.
void ReadValue(const Json& json, bool& value);
void ReadValue(const Json& json, std::string& value);
void ReadValue(const Json& json, Json& value);
void WriteValue(std::string& out, bool value);
void WriteValue(std::string& out, const std::string& value);
void WriteValue(std::string& out, const Json& value);

template <class T>
void ReadValue(const Json& json, T& value) {
  if constexpr (std::is_enum_v<T>) {
    std::underlying_type_t<T> number{};
    ReadValue(json, number);
    value = static_cast<T>(number);
  } else if constexpr (std::is_arithmetic_v<T>) {
    // A number may come as a text: "12".
    const std::string_view text = json.Text();
    const bool may = json.Is() == Json::Kind::Number || json.Is() == Json::Kind::Text;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (!may || error != std::errc() || end != text.data() + text.size()) json::Wrong(json, "a number in range");
  } else if constexpr (json::kList<T>) {
    if (json.Is() != Json::Kind::List) json::Wrong(json, "a list");
    value.clear();
    value.reserve(json.Count());
    for (const Json& part : json) {
      typename T::value_type one{};
      json::At("[" + std::to_string(value.size()) + "]", [&] { ReadValue(part, one); });
      value.push_back(std::move(one));
    }
  } else if constexpr (json::kOptional<T>) {
    value.reset();
    if (json) ReadValue(json, value.emplace());
  } else if constexpr (json::kMap<T>) {
    if (json.Is() != Json::Kind::Record) json::Wrong(json, "a record");
    value.clear();
    for (const Json& part : json) {
      const std::string name(part.Name());
      json::At(name, [&] { ReadValue(part, value[name]); });
    }
  } else {
    RecordOf<T>::Type().Read(json, &value);
  }
}

template <class T>
void WriteValue(std::string& out, const T& value) {
  if constexpr (std::is_enum_v<T>) {
    WriteValue(out, static_cast<std::underlying_type_t<T>>(value));
  } else if constexpr (std::is_arithmetic_v<T>) {
    char text[64];
    out.append(text, std::to_chars(text, text + sizeof text, value).ptr);
  } else if constexpr (json::kList<T>) {
    json::Join(out, '[', ']', value, [&](const typename T::value_type& one) { WriteValue(out, one); });
  } else if constexpr (json::kOptional<T>) {
    if (value) {
      WriteValue(out, *value);
    } else {
      out += "null";
    }
  } else if constexpr (json::kMap<T>) {
    json::Join(out, '{', '}', value, [&](const auto& one) {
      WriteJsonText(out, one.first);
      out += ':';
      WriteValue(out, one.second);
    });
  } else {
    RecordOf<T>::Type().Write(out, &value);
  }
}

template <class T>
T Json::As() const {
  T value{};
  ReadValue(*this, value);
  return value;
}
template <class T>
void ReadJson(std::string_view text, T& into) {
  ReadValue(Json::Parse(text), into);
}
template <class T>
T FromJson(std::string_view text) {
  return Json::Parse(text).As<T>();
}
template <class T>
std::string ToJson(const T& value) {
  std::string out;
  WriteValue(out, value);
  return out;
}
