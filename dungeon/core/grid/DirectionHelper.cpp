/*
 * Turns steps, angles and keypad digits into directions, and holds the tables for searches and
 * sight. Their rows follow the order of kDirections: straight directions in 0 to 3, diagonals in 4
 * to 7. ConvDirectionToIndex gives the row, and the arrays of DIRECTIONExtension build on the same
 * order, so it can't be changed in one place alone. On the map y grows downward, so a step NORTH
 * is -1.
 */
#include "dungeon/core/grid/DirectionHelper.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "dungeon/core/characters/CharacterData.h"
#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/core/run/Battle.h"
#include "dungeon/map/MapManager.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"

namespace RogueLib {
namespace {

using enum DIRECTION;

template <class T, int kRows, int kColumns>
using Table = DirectionHelper::Table<T, kRows, kColumns>;

constexpr std::array<DIRECTION, 8> kDirections = {WEST,      EAST,      NORTH,     SOUTH,
                                                  NORTHWEST, NORTHEAST, SOUTHWEST, SOUTHEAST};
// Entry for entry the steps of kDirections, as StepsOf pairs the two by index.
constexpr std::array<POINT, 8> kCellSteps = {
    {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}}};

// The two straight directions that make up each diagonal, the vertical one first. Straight rows
// hold NONE, so a reader should check dir8diagonally first.
constexpr Table<DIRECTION, 8, 2> kSides = {{
    {{NONE, NONE}},
    {{NONE, NONE}},
    {{NONE, NONE}},
    {{NONE, NONE}},
    {{NORTH, WEST}},
    {{NORTH, EAST}},
    {{SOUTH, WEST}},
    {{SOUTH, EAST}},
}};

// Each row starts with its own direction and turns away from it in pairs, the counterclockwise one
// first: 45 degrees, 90 degrees, then straight back. The two directions at 135 degrees are left
// out.
constexpr Table<DIRECTION, 8, 6> kFront6 = {{
    {{WEST, SOUTHWEST, NORTHWEST, SOUTH, NORTH, EAST}},
    {{EAST, NORTHEAST, SOUTHEAST, NORTH, SOUTH, WEST}},
    {{NORTH, NORTHWEST, NORTHEAST, WEST, EAST, SOUTH}},
    {{SOUTH, SOUTHEAST, SOUTHWEST, EAST, WEST, NORTH}},
    {{NORTHWEST, WEST, NORTH, SOUTHWEST, NORTHEAST, SOUTHEAST}},
    {{NORTHEAST, NORTH, EAST, NORTHWEST, SOUTHEAST, SOUTHWEST}},
    {{SOUTHWEST, SOUTH, WEST, SOUTHEAST, NORTHWEST, NORTHEAST}},
    {{SOUTHEAST, EAST, SOUTH, NORTHEAST, SOUTHWEST, NORTHWEST}},
}};

// Ahead, left, right and back when facing the row's direction.
constexpr Table<DIRECTION, 4, 4> kFront4 = {{
    {{WEST, SOUTH, NORTH, EAST}},
    {{EAST, NORTH, SOUTH, WEST}},
    {{NORTH, WEST, EAST, SOUTH}},
    {{SOUTH, EAST, WEST, NORTH}},
}};

// The step of each direction of a table; none for NONE.
template <size_t kColumns, size_t kRows>
constexpr std::array<std::array<POINT, kColumns>, kRows> StepsOf(
    const std::array<std::array<DIRECTION, kColumns>, kRows>& directions) {
  std::array<std::array<POINT, kColumns>, kRows> steps;
  for (size_t row = 0; row < kRows; ++row) {
    for (size_t column = 0; column < kColumns; ++column) {
      for (size_t i = 0; i < kCellSteps.size(); ++i) {
        // NONE matches no entry, so its step stays at the default POINT.
        if (directions[row][column] == kDirections[i]) steps[row][column] = kCellSteps[i];
      }
    }
  }
  return steps;
}

int Sign(int value) { return (value > 0) - (value < 0); }

// The eighth of the circle around the angle of (x, y), clockwise from east where y grows downward.
// Each eighth has its lower bound, not its upper one.
DIRECTION DirectionOfAngle(float x, float y, const std::array<DIRECTION, 8>& eighths) {
  // Without this, no distance at all would count as 0 degrees and so as EAST.
  if (x == 0 && y == 0) return NONE;
  const float degrees = std::atan2(y, x) * 57.29578f;
  // The eighth around 180 degrees lies on both sides of the jump from 180 to -180, so it is
  // settled before the counting.
  if (degrees >= 157.5f || degrees < -157.5f) return eighths[4];
  int eighth = 0;
  // Counts the bounds passed: 100 degrees passes 22.5 and 67.5 and gives eighth 2; -100 passes
  // -22.5 and -67.5, gives -2, and the mask turns that into 6.
  for (float bound = 22.5f; degrees >= bound; bound += 45.0f) ++eighth;
  for (float bound = -22.5f; degrees < bound; bound -= 45.0f) --eighth;
  return eighths[eighth & 7];
}

DIRECTION DirectionOfKey(char digit) {
  return digit >= '0' && digit <= '9' ? DirectionHelper::tenkeyDirection[digit - '0'] : NONE;
}

}  // namespace

// With constinit the tables are ready before dynamic initialization, so initializers in other
// files may read them.
constinit const std::array<DIRECTION, 8> DirectionHelper::dir8 = kDirections;
constinit const std::array<POINT, 8> DirectionHelper::vec8 = kCellSteps;
constinit const std::array<POINT, 4> DirectionHelper::vec4 = {kCellSteps[0], kCellSteps[1],
                                                              kCellSteps[2], kCellSteps[3]};
constinit const std::array<bool, 8> DirectionHelper::dir8diagonally = {false, false, false, false,
                                                                       true,  true,  true,  true};
constinit const Table<DIRECTION, 8, 2> DirectionHelper::dir8side = kSides;
constinit const Table<POINT, 8, 2> DirectionHelper::vec8side = StepsOf(kSides);
constinit const Table<DIRECTION, 8, 6> DirectionHelper::front6dir8 = kFront6;
constinit const Table<POINT, 8, 6> DirectionHelper::front6vec8 = StepsOf(kFront6);
constinit const Table<DIRECTION, 4, 4> DirectionHelper::front4dir4 = kFront4;
constinit const Table<POINT, 4, 4> DirectionHelper::front4vec4 = StepsOf(kFront4);

// Like front6dir8, with the pair at 135 degrees put in before the way back. A search along a row
// meets all eight directions, from the smallest turn to the largest.
constinit const Table<DIRECTION, 8, 8> DirectionHelper::nearSearch8 = {{
    {{WEST, SOUTHWEST, NORTHWEST, SOUTH, NORTH, SOUTHEAST, NORTHEAST, EAST}},
    {{EAST, NORTHEAST, SOUTHEAST, NORTH, SOUTH, NORTHWEST, SOUTHWEST, WEST}},
    {{NORTH, NORTHWEST, NORTHEAST, WEST, EAST, SOUTHWEST, SOUTHEAST, SOUTH}},
    {{SOUTH, SOUTHEAST, SOUTHWEST, EAST, WEST, NORTHEAST, NORTHWEST, NORTH}},
    {{NORTHWEST, WEST, NORTH, SOUTHWEST, NORTHEAST, SOUTH, EAST, SOUTHEAST}},
    {{NORTHEAST, NORTH, EAST, NORTHWEST, SOUTHEAST, WEST, SOUTH, SOUTHWEST}},
    {{SOUTHWEST, SOUTH, WEST, SOUTHEAST, NORTHWEST, EAST, NORTH, NORTHEAST}},
    {{SOUTHEAST, EAST, SOUTH, NORTHEAST, SOUTHWEST, NORTH, WEST, NORTHWEST}},
}};

// Offsets from the viewer, without its own cell. A row holds the half of the 5 by 5 square that
// lies on the side faced, the border line through the viewer, and a third cell straight ahead: 10
// + 4 + 1 = 15. CheckVisibilityArea looks for a match, so the order within a row doesn't matter to
// it.
constinit const Table<POINT, 8, 15> DirectionHelper::visibility8 = {{
    // WEST
    {{{-1, 0},
      {-2, 0},
      {-3, 0},
      {0, -1},
      {0, -2},
      {0, 1},
      {0, 2},
      {-2, -2},
      {-1, -2},
      {-2, -1},
      {-1, -1},
      {-2, 1},
      {-1, 1},
      {-2, 2},
      {-1, 2}}},
    // EAST
    {{{1, 0},
      {2, 0},
      {3, 0},
      {0, -1},
      {0, -2},
      {0, 1},
      {0, 2},
      {1, -2},
      {2, -2},
      {1, -1},
      {2, -1},
      {1, 1},
      {2, 1},
      {1, 2},
      {2, 2}}},
    // NORTH
    {{{0, -1},
      {0, -2},
      {0, -3},
      {-1, 0},
      {-2, 0},
      {1, 0},
      {2, 0},
      {-2, -2},
      {-1, -2},
      {1, -2},
      {2, -2},
      {-2, -1},
      {-1, -1},
      {1, -1},
      {2, -1}}},
    // SOUTH
    {{{0, 1},
      {0, 2},
      {0, 3},
      {-1, 0},
      {-2, 0},
      {1, 0},
      {2, 0},
      {-2, 1},
      {-1, 1},
      {1, 1},
      {2, 1},
      {-2, 2},
      {-1, 2},
      {1, 2},
      {2, 2}}},
    // NORTHWEST
    {{{-1, -1},
      {-2, -2},
      {-3, -3},
      {1, -1},
      {2, -2},
      {-1, 1},
      {-2, 2},
      {-1, -2},
      {0, -2},
      {1, -2},
      {-2, -1},
      {0, -1},
      {-2, 0},
      {-1, 0},
      {-2, 1}}},
    // NORTHEAST
    {{{1, -1},
      {2, -2},
      {3, -3},
      {-1, -1},
      {-2, -2},
      {1, 1},
      {2, 2},
      {-1, -2},
      {0, -2},
      {1, -2},
      {0, -1},
      {2, -1},
      {1, 0},
      {2, 0},
      {2, 1}}},
    // SOUTHWEST
    {{{-1, 1},
      {-2, 2},
      {-3, 3},
      {-1, -1},
      {-2, -2},
      {1, 1},
      {2, 2},
      {-2, -1},
      {-2, 0},
      {-1, 0},
      {-2, 1},
      {0, 1},
      {-1, 2},
      {0, 2},
      {1, 2}}},
    // SOUTHEAST
    {{{1, 1},
      {2, 2},
      {3, 3},
      {-1, 1},
      {-2, 2},
      {1, -1},
      {2, -2},
      {2, -1},
      {1, 0},
      {2, 0},
      {0, 1},
      {2, 1},
      {-1, 2},
      {0, 2},
      {1, 2}}},
}};

// Indexed by digit and laid out as a numeric keypad, with 8 to the NORTH. 0 and the middle key 5
// are no direction.
constinit const std::array<DIRECTION, 10> DirectionHelper::tenkeyDirection = {
    NONE, SOUTHWEST, SOUTH, SOUTHEAST, WEST, NONE, EAST, NORTHWEST, NORTH, NORTHEAST};

// NONE and sets of directions share row 0 with WEST. Where that matters, compare dir8 at the row
// with the direction, as ToNumber does.
int DirectionHelper::ConvDirectionToIndex(DIRECTION direction) {
  switch (direction) {
    case EAST:
      return 1;
    case NORTH:
      return 2;
    case SOUTH:
      return 3;
    case NORTHWEST:
      return 4;
    case NORTHEAST:
      return 5;
    case SOUTHWEST:
      return 6;
    case SOUTHEAST:
      return 7;
    default:
      return 0;
  }
}

DIRECTION DirectionHelper::InvertDirection(DIRECTION direction) {
  return DIRECTIONExtension::Inverse(direction);
}

DIRECTION DirectionHelper::CalcAdjoinDirection(const POINT& from, const POINT& to) {
  return CalcAdjoinDirection(to.x - from.x, to.y - from.y);
}

DIRECTION DirectionHelper::CalcAdjoinDirection(int dx, int dy) { return POINT(dx, dy).ToDir(); }

// The signs cut the way down to one step, so the slant is ignored: from (0, 0) to (5, -2) it is
// NORTHEAST, while CalcHeadToward finds about -21.8 degrees and says EAST.
DIRECTION DirectionHelper::CalcDirectionLong(const POINT& from, const POINT& to) {
  return CalcAdjoinDirection(Sign(to.x - from.x), Sign(to.y - from.y));
}

// The nearest of eight directions by angle, for cells. As y grows downward, positive angles turn
// south.
DIRECTION DirectionHelper::CalcHeadToward(const POINT& base, const POINT& target) {
  static constexpr std::array<DIRECTION, 8> kDownward = {EAST, SOUTHEAST, SOUTH, SOUTHWEST,
                                                         WEST, NORTHWEST, NORTH, NORTHEAST};
  return DirectionOfAngle(static_cast<float>(target.x - base.x),
                          static_cast<float>(target.y - base.y), kDownward);
}

// The same for coordinates whose y grows upward: the list runs the other way round, so positive
// angles turn north.
DIRECTION DirectionHelper::calcDirectionVector(float fromX, float fromY, float toX, float toY) {
  static constexpr std::array<DIRECTION, 8> kUpward = {EAST, NORTHEAST, NORTH, NORTHWEST,
                                                       WEST, SOUTHWEST, SOUTH, SOUTHEAST};
  return DirectionOfAngle(toX - fromX, toY - fromY, kUpward);
}

// Cells that share neither row nor column give NONE, even on an exact diagonal.
DIRECTION DirectionHelper::calcDirection4(const POINT& from, const POINT& to) {
  return from.x == to.x || from.y == to.y ? CalcDirectionLong(from, to) : NONE;
}

// NORTHWEST gives {2, 0}, the rows of NORTH and WEST. The first test is needed because NONE would
// otherwise pass as row 0, WEST.
std::vector<int> DirectionHelper::ConvDirectionToIndexStraight(DIRECTION direction) {
  if (DIRECTIONExtension::ToNumber(direction) < 0) return {};
  const int index = ConvDirectionToIndex(direction);
  if (!dir8diagonally[index]) return {index};
  return {ConvDirectionToIndex(dir8side[index][0]), ConvDirectionToIndex(dir8side[index][1])};
}

POINT DirectionHelper::CalcAddDirection(int x, int y, DIRECTION direction) {
  return POINT(x, y) + direction;
}

// Two characters see each other across a shared room if neither stands on a door; room number 0
// doesn't count as shared. Otherwise CalcAdjoinDirection must find a direction between them.
bool DirectionHelper::CheckVisibility(const CharacterData& player, const CharacterData& enemy) {
  const auto& cells = Battle::Current().Floor().mapArray;
  if (player.inRoomNo != 0 && player.inRoomNo == enemy.inRoomNo &&
      !cells[player.position].isDoorBit && !cells[enemy.position].isDoorBit) {
    return true;
  }
  return CalcAdjoinDirection(enemy.position, player.position) != NONE;
}

// Sight by facing alone: walls and rooms aren't asked. NONE looks the way WEST does, and the
// viewer's own cell is not seen.
bool DirectionHelper::CheckVisibilityArea(const POINT& position, DIRECTION direction,
                                          const POINT& target) {
  const auto& area = visibility8[ConvDirectionToIndex(direction)];
  return std::find(area.begin(), area.end(), target - position) != area.end();
}

// Steps along a row, column or diagonal, and 0 if the cells share no such line: offsets (3, 3)
// give 3, (3, 2) give 0. The same cell gives 0 too, so 0 doesn't tell the two cases apart.
int DirectionHelper::CalcRayLine(const POINT& from, const POINT& to) {
  const int columns = std::abs(from.x - to.x);
  const int rows = std::abs(from.y - to.y);
  return columns == 0 || rows == 0 || columns == rows ? std::max(columns, rows) : 0;
}

// Order and repeats are kept, other characters skipped: "885x2" gives NORTH, NORTH, SOUTH.
std::vector<DIRECTION> DirectionHelper::Conv10KeyStringToDirections(std::string_view param) {
  if (!param.empty()) engine::Log::Write(param);
  std::vector<DIRECTION> directions;
  for (char digit : param) {
    if (const DIRECTION direction = DirectionOfKey(digit); direction != NONE) {
      directions.push_back(direction);
    }
  }
  return directions;
}

// The bits form a set, so order and repeats are lost.
uint8_t DirectionHelper::Conv10KeyStringToBit(std::string_view param) {
  uint8_t bits = 0;
  for (char digit : param) bits |= ToBit(DirectionOfKey(digit));
  return bits;
}

namespace {

// Takes pointers for the scripts, where CheckVisibility takes references. A null character counts
// as not seen.
bool AreInSight(const CharacterData* player, const CharacterData* enemy) {
  return player && enemy && DirectionHelper::CheckVisibility(*player, *enemy);
}

}  // namespace

// Both forms of CalcAdjoinDirection go under one name, told apart by their argument types. The
// tables are registered too, so a changed row order also reaches the scripts.
void DirectionHelper::Register() {
  engine::Registry::Class<DirectionHelper>("RogueLib.DirectionHelper")
      .ForScripts()
      .Fields<&DirectionHelper::dir8, &DirectionHelper::vec8, &DirectionHelper::vec4,
              &DirectionHelper::dir8diagonally, &DirectionHelper::dir8side,
              &DirectionHelper::vec8side, &DirectionHelper::front6dir8,
              &DirectionHelper::front6vec8, &DirectionHelper::front4dir4,
              &DirectionHelper::front4vec4, &DirectionHelper::nearSearch8,
              &DirectionHelper::visibility8, &DirectionHelper::tenkeyDirection>()
      .Operation<engine::Taking<const POINT&, const POINT&>(&DirectionHelper::CalcAdjoinDirection)>(
          "CalcAdjoinDirection")
      .Operation<engine::Taking<int, int>(&DirectionHelper::CalcAdjoinDirection)>(
          "CalcAdjoinDirection")
      .Operations<&DirectionHelper::ConvDirectionToIndex, &DirectionHelper::InvertDirection,
                  &DirectionHelper::CalcDirectionLong, &DirectionHelper::CalcHeadToward,
                  &DirectionHelper::calcDirectionVector, &DirectionHelper::calcDirection4,
                  &DirectionHelper::ConvDirectionToIndexStraight,
                  &DirectionHelper::CalcAddDirection>()
      .Operation<&AreInSight>("CheckVisibility")
      .Operations<&DirectionHelper::CheckVisibilityArea, &DirectionHelper::CalcRayLine,
                  &DirectionHelper::Conv10KeyStringToDirections,
                  &DirectionHelper::Conv10KeyStringToBit>();
}

}  // namespace RogueLib
