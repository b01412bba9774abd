#pragma once

// Neighbours, facings and the small tests of sight. Rows of all tables are in the order WEST, EAST,
// NORTH, SOUTH, NORTHWEST, NORTHEAST, SOUTHWEST, SOUTHEAST; what searches the neighbours of a cell
// searches them in this order. "Counter-clockwise" is meant as seen on the map, north up.

#include <array>
#include <string_view>
#include <vector>

#include "dungeon/core/grid/POINT.h"

namespace RogueLib {

class CharacterData;

class DirectionHelper {
 public:
  template <class T, int kRows, int kColumns>
  using Table = std::array<std::array<T, kColumns>, kRows>;

  static const std::array<DIRECTION, 8> dir8;
  static const std::array<POINT, 8> vec8;
  static const std::array<POINT, 4> vec4;
  static const std::array<bool, 8> dir8diagonally;

  // The two straight directions beside a diagonal one; NONE for straight rows.
  static const Table<DIRECTION, 8, 2> dir8side;
  static const Table<POINT, 8, 2> vec8side;

  // Where to try next when the way ahead is closed: ahead, 45 degrees counter-clockwise and
  // clockwise, 90 degrees likewise, back. nearSearch8 has 135 degrees as well.
  static const Table<DIRECTION, 8, 6> front6dir8;
  static const Table<POINT, 8, 6> front6vec8;
  static const Table<DIRECTION, 4, 4> front4dir4;
  static const Table<POINT, 4, 4> front4vec4;
  static const Table<DIRECTION, 8, 8> nearSearch8;

  static const Table<POINT, 8, 15> visibility8;  // what a character keeps in view, by its facing
  static const std::array<DIRECTION, 10> tenkeyDirection;  // by the digits of a numeric keypad

  static int ConvDirectionToIndex(DIRECTION direction);  // 0, WEST's row, for NONE and sets
  static DIRECTION InvertDirection(DIRECTION direction);

  // From a cell to its neighbour; NONE when they are no neighbours.
  static DIRECTION CalcAdjoinDirection(const POINT& from, const POINT& to);
  static DIRECTION CalcAdjoinDirection(int dx, int dy);
  // By the signs of the two differences, at any distance.
  static DIRECTION CalcDirectionLong(const POINT& from, const POINT& to);
  // The eighth of the circle in which the target lies.
  static DIRECTION CalcHeadToward(const POINT& base, const POINT& target);
  // The same between two positions on the screen, where y grows upward.
  static DIRECTION calcDirectionVector(float fromX, float fromY, float toX, float toY);
  // Along a row or a column only.
  static DIRECTION calcDirection4(const POINT& from, const POINT& to);

  // The rows of the straight directions that make up this one, north or south first.
  static std::vector<int> ConvDirectionToIndexStraight(DIRECTION direction);
  static POINT CalcAddDirection(int x, int y, DIRECTION direction);

  // Characters see each other in one room, unless one stands in a door, and next to each other.
  static bool CheckVisibility(const CharacterData& player, const CharacterData& enemy);
  // Whether a character that saw the target keeps seeing it.
  static bool CheckVisibilityArea(const POINT& position, DIRECTION direction, const POINT& target);
  // Steps between two cells on one of the eight lines, 0 when they are on none. Walls do not count.
  static int CalcRayLine(const POINT& from, const POINT& to);

  // Directions written as keypad digits ("2468"); anything else in the text is skipped.
  static std::vector<DIRECTION> Conv10KeyStringToDirections(std::string_view param);
  static uint8_t Conv10KeyStringToBit(std::string_view param);

  static void Register();
};

}  // namespace RogueLib
