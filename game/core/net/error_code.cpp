#include "game/core/net/error_code.h"

std::string NameOf(ErrorCode code) {
  const std::string number = std::to_string(static_cast<std::int32_t>(code)),
                    text = ", " + std::string(kErrorCodes) + ",";
  const std::size_t end = text.find(" = " + number + ",");
  if (end == text.npos) return number;
  const std::size_t begin = text.rfind(' ', end - 1) + 1;
  return text.substr(begin, end - begin);
}
