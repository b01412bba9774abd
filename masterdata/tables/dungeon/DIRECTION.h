#pragma once

#include <cstdint>

namespace RogueLib {

// One bit per direction, so that a byte holds a set of them. North is towards row 0.
enum class DIRECTION : uint8_t {
  NONE = 0,
  SOUTHWEST = 128,
  SOUTH = 64,
  SOUTHEAST = 32,
  WEST = 16,
  EAST = 8,
  NORTHWEST = 4,
  NORTH = 2,
  NORTHEAST = 1,
};

constexpr uint8_t ToBit(DIRECTION direction) { return static_cast<uint8_t>(direction); }

}  // namespace RogueLib
