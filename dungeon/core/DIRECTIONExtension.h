#pragma once

#include "dungeon/core/POINT.h"

namespace RogueLib {

// Operations on one direction. Clockwise numbers run from NORTH 0 to NORTHWEST 7.
class DIRECTIONExtension {
 public:
  static const int idx2rot[8];  // row of DirectionHelper's tables to clockwise number
  static const int rot2idx[8];

  static POINT ToPos(DIRECTION direction);  // the step it makes; NONE steps to the west
  static DIRECTION Inverse(DIRECTION direction);
  static DIRECTION Rotate(DIRECTION direction, int eighths);  // clockwise
  static int ToNumber(DIRECTION direction);                   // -1 for NONE and sets
  static DIRECTION Random();                                  // one draw of the run
  static const char* ToName(DIRECTION direction);
};

}  // namespace RogueLib
