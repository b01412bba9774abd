#pragma once

#include <span>
#include <string_view>

namespace RogueLib {

// A driver parameter that the game reads. Scripts may add and read others of their own.
struct DriverKey {
  std::string_view name;
  bool isPrefix = false;  // more may follow: "PROTECT_FIRE", "ROCK2"
};

std::span<const DriverKey> DriverKeys();
bool IsDriverKey(std::string_view key);

}  // namespace RogueLib
