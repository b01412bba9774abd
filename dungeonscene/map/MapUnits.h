#pragma once

#include "dungeon/core/grid/POINT.h"
#include "engine/math/Vector.h"

// A cell is 100 units square. Rows grow southward, the screen's y upward.
inline constexpr float kCellSize = 100;

constexpr engine::Vector3 PlaceOfCell(RogueLib::POINT cell, float size = kCellSize) {
  return {static_cast<float>(cell.x) * size, static_cast<float>(-cell.y) * size, 0};
}
