#pragma once

#include <array>

#include "dungeon/generation/layout/CPOINT.h"

namespace RogueLib::MAP::Generator {

// The sides of a room. The doors of a room's row are the bits 1 << side.
enum Side : int { kNorth, kSouth, kEast, kWest };
inline constexpr std::array<Side, 4> kSides = {kNorth, kSouth, kEast, kWest};

constexpr Side Opposite(Side side) { return static_cast<Side>(side ^ 1); }
constexpr bool IsVertical(Side side) { return side == kNorth || side == kSouth; }

constexpr CPOINT StepTo(Side side) {
  constexpr CPOINT kStepsBySide[] = {{0, -1}, {0, 1}, {1, 0}, {-1, 0}};
  return kStepsBySide[side];
}

}  // namespace RogueLib::MAP::Generator
