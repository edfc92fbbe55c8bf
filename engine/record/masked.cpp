#include "engine/record/masked.h"

#include <algorithm>
#include <cctype>

#include "engine/record/json.h"

namespace {
bool IsSecret(std::string_view name) {
  static constexpr std::string_view kWords[] = {"password", "token",  "deviceid", "providerid", "credential",
                                                "hash",     "secret", "code",     "email",      "username"};
  std::string lower(name);
  std::transform(lower.begin(), lower.end(), lower.begin(), [](unsigned char c) { return std::tolower(c); });
  return std::any_of(std::begin(kWords), std::end(kWords), [&](auto word) { return lower.find(word) != lower.npos; });
}

void Write(std::string& out, const Json& json) {
  switch (json.Is()) {
    case Json::Kind::List:
      json::Join(out, '[', ']', json, [&](const Json& part) { Write(out, part); });
      break;
    case Json::Kind::Record:
      json::Join(out, '{', '}', json, [&](const Json& part) {
        json::WriteText(out, part.Name());
        out += ':';
        const bool leaf = part.Is() == Json::Kind::Text || part.Is() == Json::Kind::Number;
        if (leaf && IsSecret(part.Name())) {
          out += "\"***\"";
        } else {
          Write(out, part);
        }
      });
      break;
    default:
      WriteValue(out, json);
  }
}
}  // namespace

std::string Masked(std::string_view text, std::size_t longest) {
  std::string out;
  try {
    Write(out, Json::Parse(text));
  } catch (const JsonError&) {
    return "(no JSON, " + std::to_string(text.size()) + " characters)";
  }
  if (out.size() > longest) out = out.substr(0, longest) + "...";
  return out;
}
