#include "engine/record/json.h"

#include <algorithm>
#include <cstdio>

JsonError::JsonError(std::string place, std::string what)
    : std::runtime_error(place.empty() ? what : place + ": " + what), place_(std::move(place)), what_(std::move(what)) {}

JsonError JsonError::Within(std::string_view outer) const {
  std::string place(outer);
  if (!place_.empty() && place_.front() != '[') place += '.';
  return JsonError(place + place_, what_);
}

struct Json::Document {
  std::string source;
  std::string texts;  // those with escapes, written out; as large from the start as it can get
  std::vector<Node> nodes;
};

// One pass over the text makes a flat list, in which the parts of a part follow it. Numbers stay the texts that they are.
struct JsonBuilder {
  static constexpr int kDeepest = 64;
  Json::Document& document;
  std::string_view text;
  std::size_t at = 0;

  [[noreturn]] void Fail(std::string_view what) const {
    const std::string_view before = text.substr(0, at);
    const auto line = 1 + std::count(before.begin(), before.end(), '\n');
    const auto column = at - (before.rfind('\n') + 1) + 1;
    throw JsonError("", std::string(what) + " at line " + std::to_string(line) + ", character " + std::to_string(column));
  }
  char Next() const { return at < text.size() ? text[at] : '\0'; }
  void Space() {
    while (at < text.size() && (text[at] == ' ' || text[at] == '\n' || text[at] == '\t' || text[at] == '\r')) ++at;
  }
  bool Take(char c) {
    Space();
    if (at >= text.size() || text[at] != c) return false;
    ++at;
    return true;
  }
  void Need(char c) {
    if (!Take(c)) Fail(std::string("expected ") + c);
  }

  void All() {
    Value({}, 0);
    Space();
    if (at != text.size()) Fail("more text behind the end");
  }
  void Value(std::string_view name, int depth) {
    if (depth > kDeepest) Fail("nested too deep");
    const std::size_t node = document.nodes.size();
    document.nodes.push_back({name, {}, 0, Json::Kind::Null});
    const auto set = [&](Json::Kind kind, std::string_view content = {}) {
      document.nodes[node].kind = kind;
      document.nodes[node].text = content;
    };
    Space();
    switch (Next()) {
      case '{':
        set(Json::Kind::Record);
        ++at;
        if (Take('}')) break;
        do {
          Space();
          const std::string_view key = Text();
          Need(':');
          Value(key, depth + 1);
        } while (Take(','));
        Need('}');
        break;
      case '[':
        set(Json::Kind::List);
        ++at;
        if (Take(']')) break;
        do {
          Value({}, depth + 1);
        } while (Take(','));
        Need(']');
        break;
      case '"': set(Json::Kind::Text, Text()); break;
      case 't': set(Json::Kind::Bool, Word("true")); break;
      case 'f': set(Json::Kind::Bool, Word("false")); break;
      case 'n': Word("null"); break;
      default: set(Json::Kind::Number, Number());
    }
    document.nodes[node].next = static_cast<std::uint32_t>(document.nodes.size());
  }
  std::string_view Word(std::string_view word) {
    if (text.substr(at, word.size()) != word) Fail("not a value");
    at += word.size();
    return word;
  }
  std::size_t Digits() {
    const std::size_t from = at;
    while (Next() >= '0' && Next() <= '9') ++at;
    return at - from;
  }
  std::string_view Number() {
    const std::size_t from = at;
    if (Next() == '-') ++at;
    const bool zero = Next() == '0';
    const std::size_t whole = Digits();
    if (!whole || (zero && whole > 1)) Fail("not a value");
    if (Next() == '.' && (++at, !Digits())) Fail("not a number");
    if (Next() == 'e' || Next() == 'E') {
      ++at;
      if (Next() == '+' || Next() == '-') ++at;
      if (!Digits()) Fail("not a number");
    }
    return text.substr(from, at - from);
  }

  std::string_view Text() {
    if (Next() != '"') Fail("expected a text");
    const std::size_t from = ++at;
    while (at < text.size() && text[at] != '"' && text[at] != '\\') Letter();
    if (at < text.size() && text[at] == '"') return text.substr(from, at++ - from);  // nothing to write out
    std::string& out = document.texts;
    const std::size_t start = out.size();
    out.append(text, from, at - from);
    while (at < text.size() && text[at] != '"') {
      if (text[at] == '\\') {
        Escape(out);
      } else {
        const std::size_t letter = at;
        Letter();
        out.append(text, letter, at - letter);
      }
    }
    if (at >= text.size()) Fail("a text has no end");
    ++at;
    return std::string_view(out).substr(start);
  }
  // One letter of well-formed UTF-8.
  void Letter() {
    const auto byte = [&](std::size_t i) { return at + i < text.size() ? static_cast<unsigned char>(text[at + i]) : 0u; };
    const unsigned first = byte(0);
    if (first < 0x20) Fail("a text holds a control character");
    if (first < 0x80) {
      ++at;
      return;
    }
    const std::size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    unsigned code = first & (0xFF >> (length + 1));
    bool good = first >= 0xC2 && first <= 0xF4;
    for (std::size_t i = 1; i < length; ++i) {
      good = good && (byte(i) & 0xC0) == 0x80;
      code = code << 6 | (byte(i) & 0x3F);
    }
    const unsigned least = length == 4 ? 0x10000 : length == 3 ? 0x800 : 0x80;
    if (!good || code < least || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) Fail("not UTF-8");
    at += length;
  }
  unsigned Hex() {
    unsigned code = 0;
    const char* begin = text.data() + at;
    if (at + 4 > text.size() || std::from_chars(begin, begin + 4, code, 16).ptr != begin + 4) Fail("a bad escape");
    at += 4;
    return code;
  }
  void Escape(std::string& out) {
    ++at;
    const char c = Next();
    ++at;
    static constexpr std::string_view kFrom = "\"\\/bfnrt", kTo = "\"\\/\b\f\n\r\t";
    if (const auto i = kFrom.find(c); c && i != kFrom.npos) {
      out += kTo[i];
      return;
    }
    if (c != 'u') Fail("a bad escape");
    unsigned code = Hex();
    if (code >= 0xD800 && code < 0xDC00) {  // the first half of a pair
      if (text.substr(at, 2) != "\\u") Fail("half a letter");
      at += 2;
      const unsigned low = Hex();
      if (low < 0xDC00 || low >= 0xE000) Fail("half a letter");
      code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
    } else if (code >= 0xDC00 && code < 0xE000) {
      Fail("half a letter");
    }
    const auto tail = [&](int shift) { out += static_cast<char>(0x80 | (code >> shift & 0x3F)); };
    if (code < 0x80) {
      out += static_cast<char>(code);
    } else if (code < 0x800) {
      out += static_cast<char>(0xC0 | code >> 6);
      tail(0);
    } else if (code < 0x10000) {
      out += static_cast<char>(0xE0 | code >> 12);
      tail(6);
      tail(0);
    } else {
      out += static_cast<char>(0xF0 | code >> 18);
      tail(12);
      tail(6);
      tail(0);
    }
  }
};

Json Json::Parse(std::string_view text) {
  auto document = std::make_shared<Document>();
  document->source = text;
  document->texts.reserve(text.size());
  JsonBuilder{*document, document->source}.All();
  const Node* root = &document->nodes.front();
  return Json(std::move(document), root);
}

Json::Iterator Json::begin() const {
  return {*this, node_ && Is() >= Kind::List ? static_cast<std::size_t>(node_ - document_->nodes.data()) + 1 : 0};
}
Json::Iterator Json::end() const { return {*this, node_ && Is() >= Kind::List ? node_->next : 0}; }
Json::Iterator& Json::Iterator::operator++() {
  at_ = in_.document_->nodes[at_].next;
  return *this;
}
Json Json::At(std::size_t index) const { return Json(document_, &document_->nodes[index]); }

Json Json::operator[](std::string_view name) const {
  if (Is() != Kind::Record) return {};
  const auto& nodes = document_->nodes;
  for (std::size_t at = node_ - nodes.data() + 1; at < node_->next; at = nodes[at].next) {
    if (nodes[at].name == name) return At(at);
  }
  return {};
}

Json Json::operator[](std::size_t index) const {
  for (const Json& part : *this) {
    if (!index--) return part;
  }
  return {};
}

std::size_t Json::Count() const {
  std::size_t count = 0;
  for (auto it = begin(); it != end(); ++it) ++count;
  return count;
}

std::int64_t Json::Integer(std::int64_t otherwise) const {
  std::int64_t value = 0;
  const std::string_view text = Text();
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? value : otherwise;
}

std::string Json::ToText() const { return ToJson(*this); }

void RecordType::Read(const Json& json, void* record) const {
  if (json.Is() != Json::Kind::Record) json::Wrong(json, "a record");
  // Members mostly come in the order of the fields: the next one is looked for where the last one was found.
  std::size_t at = 0;
  for (const Json& part : json) {
    for (std::size_t tried = 0; tried < fields.size(); ++tried, ++at) {
      if (at == fields.size()) at = 0;
      if (fields[at].name != part.Name()) continue;
      if (part) json::At(std::string(part.Name()), [&] { fields[at].read(part, record); });
      break;
    }
  }
}

void RecordType::Write(std::string& out, const void* record) const {
  json::Join(out, '{', '}', fields, [&](const Field& field) {
    WriteJsonText(out, field.name);
    out += ':';
    field.write(out, record);
  });
}

void ReadValue(const Json& json, bool& value) {
  if (json.Is() == Json::Kind::Bool) {
    value = json.Text() == "true";
  } else if (json.Text() == "0" || json.Text() == "1") {
    value = json.Text() == "1";
  } else {
    json::Wrong(json, "true or false");
  }
}

void ReadValue(const Json& json, std::string& value) {
  if (json.Is() == Json::Kind::List || json.Is() == Json::Kind::Record) json::Wrong(json, "a text");
  value = json.Text();
}

void ReadValue(const Json& json, Json& value) { value = json; }

void WriteValue(std::string& out, bool value) { out += value ? "true" : "false"; }
void WriteValue(std::string& out, const std::string& value) { WriteJsonText(out, value); }

void WriteValue(std::string& out, const Json& value) {
  switch (value.Is()) {
    case Json::Kind::Absent:
    case Json::Kind::Null: out += "null"; break;
    case Json::Kind::Bool:
    case Json::Kind::Number: out += value.Text(); break;
    case Json::Kind::Text: WriteJsonText(out, value.Text()); break;
    case Json::Kind::List: json::Join(out, '[', ']', value, [&](const Json& part) { WriteValue(out, part); }); break;
    case Json::Kind::Record:
      json::Join(out, '{', '}', value, [&](const Json& part) {
        WriteJsonText(out, part.Name());
        out += ':';
        WriteValue(out, part);
      });
      break;
  }
}

void WriteJsonText(std::string& out, std::string_view text) {
  out += '"';
  for (const char c : text) {
    switch (c) {
      case '"': out += "\\\""; break;
      case '\\': out += "\\\\"; break;
      case '\n': out += "\\n"; break;
      case '\r': out += "\\r"; break;
      case '\t': out += "\\t"; break;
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

void json::Wrong(const Json& json, std::string_view expected) {
  std::string found = json.ToText();
  if (found.size() > 60) found = found.substr(0, 60) + "...";
  throw JsonError("", "expected " + std::string(expected) + ", found " + found);
}
