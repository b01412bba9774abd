/*
 * Checks the grid's geometry: steps and turns over the eight directions, the ways to pick a
 * direction toward a target, sight areas and straight lines, keypad input, and the bounds of
 * points and rectangles. On the grid y grows downward, so north lowers it. The tests call static
 * helpers and value types only, and need no run or floor.
 */
#include <gtest/gtest.h>

#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/core/grid/RECT.h"

namespace RogueLib {
namespace {

using enum DIRECTION;

TEST(Direction, CountsNoneAsWestWhenItSteps) {
  EXPECT_EQ(POINT(5, 5) + NONE, POINT(4, 5));
  EXPECT_EQ(DIRECTIONExtension::ToPos(NONE), POINT(-1, 0));
  // Turning starts from west here as well, and two eighths clockwise from west is north. Inverse,
  // in contrast, leaves NONE alone.
  EXPECT_EQ(DIRECTIONExtension::Rotate(NONE, 2), NORTH);
  EXPECT_EQ(DIRECTIONExtension::Inverse(NONE), NONE);
  EXPECT_EQ(DIRECTIONExtension::ToNumber(NONE), -1);
  EXPECT_EQ(DIRECTIONExtension::ToName(NONE), "NONE");
}

TEST(Direction, TurnsByEighths) {
  EXPECT_EQ(DIRECTIONExtension::Rotate(NORTH, 1), NORTHEAST);
  EXPECT_EQ(DIRECTIONExtension::Rotate(NORTH, -1), NORTHWEST);
  // Turns wrap after eight: 10 eighths are the same as 2.
  EXPECT_EQ(DIRECTIONExtension::Rotate(WEST, 10), NORTH);
  for (size_t row = 0; row < 8; ++row) {
    const DIRECTION direction = DirectionHelper::dir8[row];
    const DIRECTION opposite = DIRECTIONExtension::Inverse(direction);
    EXPECT_EQ(POINT() + direction + opposite, POINT());
    EXPECT_EQ(DirectionHelper::front6dir8[row][5], opposite);
    for (size_t i = 0; i < 8; ++i) {  // each step away from ahead, both sides, then back
      // Gives 0, -1, 1, -2, 2, -3, 3, -4 for i from 0 to 7, so the left side is tried before the
      // right at each distance.
      const int away = static_cast<int>(i + 1) / 2 * (i % 2 ? -1 : 1);
      EXPECT_EQ(DirectionHelper::nearSearch8[row][i], DIRECTIONExtension::Rotate(direction, away));
    }
  }
}

TEST(Direction, FacesATarget) {
  struct {
    // From (10, 10), head picks the nearest of the eight directions: an offset of (5, 2) is still
    // east, (2, 1) already southeast. The line follows the sign of each axis, so (5, 2) is
    // southeast there. Adjoin answers only for the eight neighbouring cells.
    POINT target;
    DIRECTION head, adjoin, line;
  } const cases[] = {
      {{12, 11}, SOUTHEAST, NONE, SOUTHEAST},
      {{15, 12}, EAST, NONE, SOUTHEAST},
      {{10, 9}, NORTH, NORTH, NORTH},
      {{9, 10}, WEST, WEST, WEST},
      {{9, 9}, NORTHWEST, NORTHWEST, NORTHWEST},
      {{5, 8}, WEST, NONE, NORTHWEST},
      {{10, 10}, NONE, NONE, NONE},
      {{8, 15}, SOUTH, NONE, SOUTHWEST},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.target.ToString());
    EXPECT_EQ(DirectionHelper::CalcHeadToward({10, 10}, c.target), c.head);
    EXPECT_EQ(DirectionHelper::CalcAdjoinDirection({10, 10}, c.target), c.adjoin);
    EXPECT_EQ(DirectionHelper::CalcDirectionLong({10, 10}, c.target), c.line);
  }
  EXPECT_EQ(DirectionHelper::calcDirectionVector(0, 0, 1, 1), NORTHEAST);  // up the screen
  EXPECT_EQ(DirectionHelper::calcDirection4({3, 3}, {3, 9}), SOUTH);
  // One column off the straight line is enough to get no direction.
  EXPECT_EQ(DirectionHelper::calcDirection4({3, 3}, {4, 9}), NONE);
}

TEST(Direction, KnowsWhatLiesInSight) {
  EXPECT_TRUE(DirectionHelper::CheckVisibilityArea({10, 10}, WEST, {8, 12}));
  EXPECT_TRUE(DirectionHelper::CheckVisibilityArea({10, 10}, WEST, {8, 8}));
  EXPECT_FALSE(DirectionHelper::CheckVisibilityArea({10, 10}, WEST, {12, 10}));
  // The cell lies straight ahead but five steps off, beyond the area; the one before it lies
  // behind.
  EXPECT_FALSE(DirectionHelper::CheckVisibilityArea({10, 10}, WEST, {5, 10}));

  // Counts the steps along a straight or diagonal line. The 0 stands both for the same cell and
  // for a target on no such line, as with the offset (1, 2).
  EXPECT_EQ(DirectionHelper::CalcRayLine({4, 4}, {4, 4}), 0);
  EXPECT_EQ(DirectionHelper::CalcRayLine({4, 4}, {7, 4}), 3);
  EXPECT_EQ(DirectionHelper::CalcRayLine({4, 4}, {2, 6}), 2);
  EXPECT_EQ(DirectionHelper::CalcRayLine({4, 4}, {5, 6}), 0);
}

TEST(Direction, ReadsKeypadDigits) {
  EXPECT_EQ(DirectionHelper::Conv10KeyStringToDirections("8x2"),
            (std::vector<DIRECTION>{NORTH, SOUTH}));
  // Other characters are skipped and a repeated digit sets its bit once: 64 + 2 = 66.
  EXPECT_EQ(DirectionHelper::Conv10KeyStringToBit("8,2 2"), 66);
  EXPECT_TRUE(DirectionHelper::Conv10KeyStringToDirections("50").empty());
}

TEST(Point, ComparesCellsWhateverTheyCarry) {
  EXPECT_EQ(POINTINT(3, 4, 7), POINT(3, 4));
  EXPECT_EQ(POINTINT(3, 4, 7), POINTINT(3, 4, 8));
  POINTINT spawn;
  spawn.Set(POINTINT(3, 4, 7));
  EXPECT_EQ(spawn.Value, 7);
  // A plain point carries no value, so the one from before stays.
  spawn.Set(POINT(5, 6));
  EXPECT_EQ(spawn.Value, 7);
  // One coordinate of 0 is enough to count as zero.
  EXPECT_TRUE(POINT(0, 5).IsZero() && POINT(7, 0).IsZero());
  EXPECT_FALSE(POINT(7, 5).IsZero());
}

TEST(Rect, StopsAtItsOwnBounds) {
  RECT corner(POINT(38, 62));
  // Left and top move freely to 38 - 6 = 32 and 62 - 10 = 52, while right and bottom stop at 37
  // and 59. The cell it grew from is therefore outside.
  corner.Enlarge(6, 10);
  EXPECT_EQ(corner.ToString(), "(32, 52)-(37, 59)");
  EXPECT_FALSE(corner.InRect(POINT(38, 62)));
  // Bounds are inclusive: the shared cell (37, 59) is enough for an overlap, and starting one
  // column further right is not.
  EXPECT_TRUE(corner.InRect(RECT(37, 59, 40, 65)));
  EXPECT_FALSE(corner.InRect(RECT(38, 59, 40, 65)));

  POINT leftTop, rightBottom;
  // A square of 3 at (3, 5) ends at (5, 7); the result is the ring one cell around it.
  POINTHelper::CalcLeftTopRightBottom({3, 5}, 3, leftTop, rightBottom);
  EXPECT_EQ(leftTop, POINT(2, 4));
  EXPECT_EQ(rightBottom, POINT(6, 8));
}

}  // namespace
}  // namespace RogueLib
