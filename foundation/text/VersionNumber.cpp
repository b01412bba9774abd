#include "foundation/text/VersionNumber.h"

#include "foundation/text/Text.h"

std::optional<VersionNumber> VersionNumber::Parse(std::string_view text) {
  const auto parts = Split(text, ".");
  VersionNumber version;
  if (parts.size() < 2 || parts.size() > version.numbers.size()) return std::nullopt;
  for (size_t i = 0; i < parts.size(); ++i) {
    const auto number = ToInt32(parts[i]);
    if (!number || *number < 0) return std::nullopt;
    version.numbers[i] = *number;
  }
  return version;
}
