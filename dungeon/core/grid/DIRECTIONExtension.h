#pragma once

#include <array>
#include <string_view>

#include "dungeon/core/grid/POINT.h"

namespace RogueLib {

// Operations on one direction. Clockwise numbers run from NORTH 0 to NORTHWEST 7.
class DIRECTIONExtension {
 public:
  static const std::array<int, 8> idx2rot;  // row of DirectionHelper's tables to clockwise number
  static const std::array<int, 8> rot2idx;

  static POINT ToPos(DIRECTION direction);  // the step it makes; NONE steps to the west
  static DIRECTION Inverse(DIRECTION direction);
  static DIRECTION Rotate(DIRECTION direction, int eighths);  // clockwise
  static int ToNumber(DIRECTION direction);                   // -1 for NONE and sets
  static DIRECTION Random();                                  // one draw of the run
  static std::string_view ToName(DIRECTION direction);

  static void Register();
};

}  // namespace RogueLib
