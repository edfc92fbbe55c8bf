#include "engine/type_name.h"

#include <cxxabi.h>

#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>

std::string_view TypeNameOf(const std::type_info& type) {
  static std::unordered_map<std::type_index, std::string> names;
  auto& name = names[type];
  if (name.empty()) {
    const std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      std::free);
    name = full ? full.get() : type.name();
    name.erase(0, name.rfind(':') + 1);
  }
  return name;
}
