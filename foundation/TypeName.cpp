#include "foundation/TypeName.h"

#include <cstdlib>
#include <memory>

#include <cxxabi.h>

#include "engine/object/Convert.h"
#include "foundation/text/Text.h"

std::string FullTypeName(const std::type_info& type) {
  if (const engine::ClassInfo* info = engine::RegisteredClassOf(type)) return info->name;
  const std::unique_ptr<char, decltype(&std::free)> plain(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
  std::string name = plain ? plain.get() : type.name();
  ReplaceAll(name, "(anonymous namespace)::", "");
  ReplaceAll(name, "::", ".");
  return name;
}

std::string SimpleTypeName(const std::type_info& type) {
  const std::string name = FullTypeName(type);
  return name.substr(name.find_last_of(".+") + 1);
}
