#pragma once

#include <span>
#include <string_view>
#include <vector>

namespace RogueLib {

// A driver parameter that the game reads. Scripts may add and read others of their own.
struct DriverKey {
  std::string_view name;
  bool isPrefix = false;  // more may follow: "PROTECT_FIRE", "ROCK2"
};

std::span<const DriverKey> DriverKeys();
bool IsDriverKey(std::string_view key);

// The functions that the game calls in the table of a monster with "TYPE:Name". It may have others.
const std::vector<std::string_view>& EnemyHooks();

}  // namespace RogueLib
