#pragma once

#include <string>

#include "dungeon/core/grid/POINT.h"
#include "engine/math/Vector.h"

namespace RogueLib {

// One effect that the scene is to play, with all that it does. Lengths are in the units of the map,
// where a cell is kCellWidth wide and y grows upward.
struct EffectCue {
  enum class Root { Map, Screen };
  static constexpr float kCellWidth = 100;

  std::string name;
  POINT cell = {};  // on the map
  float after = 0;  // seconds until it appears
  Root root = Root::Map;
  engine::Vector2 offset = {};  // from the cell, or from the middle of the screen
  float scale = 1;
  float angle = 0;  // degrees, counter-clockwise

  // It moves by `travel` in so many seconds. A missile is gone when it arrives.
  engine::Vector2 travel = {};
  float travelSeconds = 0;
  bool isMissile = false;
};

}  // namespace RogueLib
