#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <optional>
#include <string_view>

// A version such as "1.10.0": two to four whole numbers with full stops between them, compared one
// by one. A number that is missing comes before 0, so 1.2 is older than 1.2.0.
struct VersionNumber {
  std::array<int32_t, 4> numbers = {0, 0, -1, -1};

  static std::optional<VersionNumber> Parse(std::string_view text);  // none for any other text

  friend auto operator<=>(const VersionNumber&, const VersionNumber&) = default;
};
