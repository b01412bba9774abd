#pragma once

#include <array>
#include <string_view>

// What the names of cursors and of skills' cells end in, by element; empty for no element.
constexpr std::string_view ElementCode(int element) {
  constexpr std::array<std::string_view, 6> kCodes = {"0n", "1r", "2b", "3g", "4l", "5d"};
  return element >= 0 && element < 6 ? kCodes[static_cast<size_t>(element)] : std::string_view();
}
