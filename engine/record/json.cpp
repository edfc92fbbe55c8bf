#include "engine/record/json.h"

#include <simdjson.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <limits>

namespace {
bool IsSpace(char c) { return c == ' ' || c == '\n' || c == '\t' || c == '\r'; }

std::string_view WithoutEndSpace(std::string_view text) {
  while (!text.empty() && IsSpace(text.back())) text.remove_suffix(1);
  return text;
}

// JSON's own rule: no plus, no zeros in front, digits on both sides of the point.
bool IsNumber(std::string_view text) {
  const auto take = [&](std::string_view any) {
    const bool found = !text.empty() && any.find(text.front()) != any.npos;
    if (found) text.remove_prefix(1);
    return found;
  };
  const auto digits = [&] {
    const std::size_t before = text.size();
    while (take("0123456789")) {
    }
    return text.size() < before;
  };
  take("-");
  if (!take("0") && !digits()) return false;
  if (take(".") && !digits()) return false;
  if (take("eE")) {
    take("+-");
    if (!digits()) return false;
  }
  return text.empty();
}

// A name that somebody cut in the middle of a letter ends with half of it, as in "\ud83d". The sign for a broken letter
// takes its place: one such name must not cost the player the whole list. Tells whether there was any.
bool MendHalfLetters(std::string& text) {
  bool mended = false;
  const auto code = [&](std::size_t at) {
    unsigned value = 0;
    if (text.compare(at, 2, "\\u") == 0) std::from_chars(text.data() + at + 2, text.data() + at + 6, value, 16);
    return value;
  };
  for (std::size_t at = 0; (at = text.find('\\', at)) != text.npos;) {
    const unsigned first = at + 12 < text.size() ? code(at) : 0;
    if (first < 0xD800 || first > 0xDFFF) {
      at += 2;
    } else if (const unsigned second = code(at + 6); first < 0xDC00 && second >= 0xDC00 && second <= 0xDFFF) {
      at += 12;
    } else {
      text.replace(at, 6, "\\ufffd");
      mended = true;
      at += 6;
    }
  }
  return mended;
}
// What a text cut at any byte becomes, so that whoever reads it gets a text at all.
std::string WithoutBrokenLetters(std::string_view text) {
  std::string out;
  while (!text.empty()) {
    std::size_t length = 1;
    while (length <= 4 && !simdjson::validate_utf8(text.substr(0, length))) ++length;
    out += length <= 4 ? text.substr(0, length) : "\uFFFD";
    text.remove_prefix(length <= 4 ? length : 1);
  }
  return out;
}
}  // namespace

JsonError::JsonError(std::string place, std::string what)
    : std::runtime_error(place.empty() ? what : place + ": " + what),
      place_(std::move(place)),
      what_(std::move(what)) {}

JsonError JsonError::Within(std::string_view outer) const {
  std::string place(outer);
  if (!place_.empty() && place_.front() != '[') place += '.';
  return JsonError(place + place_, what_);
}

struct Json::Document {
  std::string source;  // in brackets, so that a single number is read like any other
  std::string texts;   // names and texts without their escapes; as large from the start as it can get
  std::vector<Node> nodes;
};

// simdjson finds the parts and checks the texts. Here they become a flat list, in which the parts of a part follow it
// and numbers stay the texts that they are.
struct JsonBuilder {
  static constexpr int kDeepest = 64;
  using Value = simdjson::ondemand::value;
  Json::Document& document;
  std::optional<simdjson::ondemand::document> reader;  // none when the text as a whole is refused

  void All() {
    thread_local simdjson::ondemand::parser parser;
    std::string& source = document.source;
    reader = parser.iterate(source.data(), source.size() - simdjson::SIMDJSON_PADDING, source.size()).take_value();
    int count = 0;
    for (auto value : reader->get_array()) {
      if (count++) Fail("more text behind the end");
      Add({}, value.value(), 0);
    }
    if (!count) Fail("no value");
    if (reader->current_location().error() != simdjson::OUT_OF_BOUNDS) Fail("more text behind the end");
  }

  void Add(std::string_view name, Value value, int depth) {
    if (depth > kDeepest) Fail("nested too deep");
    const std::size_t at = document.nodes.size();
    document.nodes.push_back({name, {}, {}, 0, Json::Kind::Null});
    Json::Kind kind = Json::Kind::Null;
    std::string_view text, source = WithoutEndSpace(value.raw_json_token());
    switch (source.front()) {
      case '{':
        kind = Json::Kind::Record;
        for (auto field : value.get_object()) {
          const std::string_view key = Keep(field.unescaped_key());
          Add(key, field.value(), depth + 1);
        }
        source = UpToHere(source.data());
        break;
      case '[':
        kind = Json::Kind::List;
        for (auto part : value.get_array()) Add({}, part.value(), depth + 1);
        source = UpToHere(source.data());
        break;
      case '"':
        kind = Json::Kind::Text;
        text = Keep(value.get_string());
        break;
      default:
        text = source;
        if (text == "true" || text == "false") {
          kind = Json::Kind::Bool;
        } else if (text == "null") {
          text = {};
        } else if (IsNumber(text)) {
          kind = Json::Kind::Number;
        } else {
          Fail("not a value", source.data());
        }
    }
    Json::Node& node = document.nodes[at];
    node.kind = kind;
    node.text = text;
    node.source = source;
    node.size = static_cast<std::uint32_t>(document.nodes.size() - at);
  }

  std::string_view Keep(std::string_view text) {
    const std::size_t at = document.texts.size();
    document.texts += text;
    return std::string_view(document.texts).substr(at);
  }
  std::string_view UpToHere(const char* from) {
    const char* next = reader->current_location();
    return WithoutEndSpace({from, static_cast<std::size_t>(next - from)});
  }

  [[noreturn]] void Fail(std::string_view what, const char* at = nullptr) {
    if (!at && (!reader || reader->current_location().get(at))) at = nullptr;
    const char* begin = document.source.data() + 1;
    const char* end = document.source.data() + document.source.size();
    if (at < begin || at >= end) throw JsonError("", std::string(what));
    const std::string_view before(begin, static_cast<std::size_t>(at - begin));
    throw JsonError("", std::string(what) + " at line " +
                            std::to_string(1 + std::count(before.begin(), before.end(), '\n')) + ", character " +
                            std::to_string(before.size() - (before.rfind('\n') + 1) + 1));
  }
};

Json Json::Parse(std::string_view text) {
  auto document = std::make_shared<Document>();
  document->source.reserve(text.size() + 2 + simdjson::SIMDJSON_PADDING);
  document->source.append("[").append(text).append("]").append(simdjson::SIMDJSON_PADDING, ' ');
  document->texts.reserve(text.size());
  for (;;) {
    JsonBuilder builder{*document, {}};
    try {
      builder.All();
      const Node* root = &document->nodes.front();
      return Json(std::move(document), root);
    } catch (const simdjson::simdjson_error& error) {
      if (error.error() != simdjson::STRING_ERROR || !MendHalfLetters(document->source)) builder.Fail(error.what());
      document->texts.clear();
      document->nodes.clear();
    }
  }
}

Json::Iterator Json::begin() const { return Iterator(Json(document_, node_ ? node_ + 1 : nullptr)); }
Json::Iterator Json::end() const { return Iterator(Json(nullptr, node_ ? node_ + node_->size : nullptr)); }

Json Json::operator[](std::string_view name) const {
  const Node* found = nullptr;  // the last of that name, as when a record is read
  if (Is() == Kind::Record) {
    for (const Node* part = node_ + 1; part < node_ + node_->size; part += part->size) {
      if (part->name == name) found = part;
    }
  }
  return found ? Json(document_, found) : Json();
}

Json Json::At(std::size_t index) const {
  for (const Json& part : *this) {
    if (!index--) return part;
  }
  return {};
}

std::size_t Json::Count() const {
  std::size_t count = 0;
  for (auto part = begin(); part != end(); ++part) ++count;
  return count;
}

std::int64_t Json::Integer(std::int64_t otherwise) const {
  std::int64_t value = 0;
  const std::string_view text = Text();
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? value : otherwise;
}

void json::Wrong(const Json& json, std::string_view expected) {
  std::string found = json.ToText();
  if (found.size() > 60) found = found.substr(0, 60) + "...";
  throw JsonError("", "expected " + std::string(expected) + ", found " + found);
}

void json::ReadParts(const Json& json, Json::Kind kind, void* into, void (*read)(const Json&, void*)) {
  if (json.Is() != kind) Wrong(json, kind == Json::Kind::List ? "a list" : "a record");
  std::size_t index = 0;
  for (const Json& part : json) {
    try {
      read(part, into);
      ++index;
    } catch (const JsonError& error) {
      throw error.Within(kind == Json::Kind::List ? "[" + std::to_string(index) + "]" : std::string(part.Name()));
    }
  }
}

RecordType::RecordType(std::string_view name, const RecordType* base, std::initializer_list<Field> fields)
    : name_(name) {
  if (base) fields_ = base->fields_;
  fields_.insert(fields_.end(), fields);
}

bool RecordType::Fits(const Json& json) const {
  return std::any_of(fields_.begin(), fields_.end(),
                     [&](const Field& field) { return json[field.name].Is() != Json::Kind::Absent; });
}

void RecordType::Read(const Json& json, void* record) const {
  // Members mostly come in the order of the fields: the next one is looked for where the last one was found.
  struct Reading {
    const std::vector<Field>& fields;
    void* record;
    std::size_t at = 0;
  } reading{fields_, record};
  json::ReadParts(json, Json::Kind::Record, &reading, [](const Json& part, void* into) {
    auto& [fields, record, at] = *static_cast<Reading*>(into);
    for (std::size_t tried = 0; tried < fields.size(); ++tried, ++at) {
      if (at == fields.size()) at = 0;
      if (fields[at].name == part.Name()) return fields[at].codec->read(part, fields[at].in(record));
    }
  });
}

void RecordType::Write(std::string& out, const void* record) const {
  json::Join(out, '{', '}', fields_, [&](const Field& field) {
    json::WriteText(out, field.name);
    out += ':';
    field.codec->write(out, field.in(const_cast<void*>(record)));
  });
}

void ReadValue(const Json& json, bool& value) {
  if (json.Is() != Json::Kind::Bool) json::Wrong(json, "true or false");
  value = json.Text() == "true";
}
void WriteValue(std::string& out, bool value) { out += value ? "true" : "false"; }

void ReadValue(const Json& json, std::string& value) {
  if (json.Is() != Json::Kind::Text) json::Wrong(json, "a text");
  value = json.Text();
}

template <class N>
void json::ReadNumber(const Json& json, N& value) {
  const std::string_view text = json.Text();
  N number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if constexpr (std::is_floating_point_v<N>) {
    // Too small to be told from zero is no error.
    if (error == std::errc::result_out_of_range && !(std::abs(std::strtod(std::string(text).c_str(), nullptr)) > 1)) {
      error = {};
    }
  }
  if (json.Is() != Json::Kind::Number || error != std::errc() || end != text.data() + text.size()) {
    Wrong(json, std::is_floating_point_v<N> ? "a number in range" : "a whole number in range");
  }
  value = number;
}

template <class N>
void json::WriteNumber(std::string& out, N value) {
  if constexpr (std::is_floating_point_v<N>) {
    if (!std::isfinite(value)) {
      out += "null";
      return;
    }
  }
  char text[32];
  out.append(text, std::to_chars(text, text + sizeof text, value).ptr);
}

#define NUMBER(N)                                        \
  template void json::ReadNumber(const Json&, N& value); \
  template void json::WriteNumber(std::string&, N value);
NUMBER(signed char)
NUMBER(unsigned char)
NUMBER(short)
NUMBER(unsigned short)
NUMBER(int)
NUMBER(unsigned)
NUMBER(long)
NUMBER(unsigned long)
NUMBER(long long)
NUMBER(unsigned long long)
NUMBER(float)
NUMBER(double)

void json::WriteText(std::string& out, std::string_view text) {
  std::string mended;
  if (!simdjson::validate_utf8(text)) text = mended = WithoutBrokenLetters(text);
  out += '"';
  for (const char c : text) {
    switch (c) {
      case '"':
        out += "\\\"";
        break;
      case '\\':
        out += "\\\\";
        break;
      case '\n':
        out += "\\n";
        break;
      case '\r':
        out += "\\r";
        break;
      case '\t':
        out += "\\t";
        break;
      default:
        if (static_cast<unsigned char>(c) < 0x20) {
          char code[8];
          std::snprintf(code, sizeof code, "\\u%04x", static_cast<unsigned>(c));
          out += code;
        } else {
          out += c;
        }
    }
  }
  out += '"';
}
