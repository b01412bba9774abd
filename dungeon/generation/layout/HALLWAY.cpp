/*
 * Turns two doors and the sides they lie on into the list of corners that makes a hallway. Both
 * forms of createLine go through SetLine, which drops the crossing when the doors are in line,
 * while createLtype takes its steps from a table. createSlider then rebuilds such a line with
 * eight points, and moveSlider shifts the middle of that result, so they must be called in this
 * order.
 */
#include "dungeon/generation/layout/HALLWAY.h"

#include <algorithm>

#include "foundation/Configure.h"

namespace RogueLib::MAP::Generator {
namespace {

struct Corner {
  Side from;
  Side to;
  Side firstStep;  // from the first door
  Side lastStep;   // from the other one
};

// Most of these step into a room, and so never become a hallway. Floors depend on that.
constexpr Corner kCorners[] = {
    {kNorth, kWest, kNorth, kWest}, {kNorth, kEast, kNorth, kEast}, {kSouth, kWest, kNorth, kEast},
    {kSouth, kEast, kSouth, kEast}, {kEast, kSouth, kWest, kNorth}, {kEast, kNorth, kWest, kSouth},
    {kWest, kSouth, kEast, kNorth}, {kWest, kNorth, kEast, kSouth},
};

// The cell as far along the hallway's direction as `along`, and as far across it as `across`.
CPOINT Meeting(Side direction, CPOINT along, CPOINT across) {
  return IsVertical(direction) ? CPOINT(across.x, along.y) : CPOINT(along.x, across.y);
}

// Rounded toward `from`.
CPOINT HalfWay(CPOINT from, CPOINT to) {
  // Division cuts toward zero: from 10 to 5 gives 8, but from 5 to 10 gives 7. Swapping the ends
  // can thus move a crossing by one cell.
  return from.moveDifference((to.x - from.x) / 2, (to.y - from.y) / 2);
}

}  // namespace

// Takes eight points at most, the size of the array; nothing checks this.
void HALLWAY::SetPoints(std::initializer_list<CPOINT> points) {
  std::ranges::copy(points, point.begin());
  pointCount = points.size();
}

void HALLWAY::SetLine(CPOINT fromPoint, CPOINT fromPoint2, CPOINT halfWay, CPOINT toPoint2,
                      CPOINT toPoint) {
  // Going south from (4, 6) to (10, 15), half way is (7, 10) and the bends are (4, 10) and (10,
  // 10). With both doors in one column the bends coincide, and four points are enough.
  const CPOINT firstBend = Meeting(sliceDirection, halfWay, fromPoint2);
  const CPOINT secondBend = Meeting(sliceDirection, halfWay, toPoint2);
  if (firstBend == secondBend) {
    SetPoints({fromPoint, fromPoint2, toPoint2, toPoint});
  } else {
    SetPoints({fromPoint, fromPoint2, firstBend, secondBend, toPoint2, toPoint});
  }
}

HALLWAY& HALLWAY::createLine(int fromRoomId, CPOINT fromPoint, int toRoomId, CPOINT toPoint,
                             Side direction) {
  roomId = {fromRoomId, toRoomId};
  sliceDirection = direction;
  const CPOINT step = StepTo(direction);
  SetLine(fromPoint, fromPoint + step, HalfWay(fromPoint, toPoint), toPoint - step, toPoint);
  return *this;
}

HALLWAY& HALLWAY::createLine(int fromRoomId, CPOINT fromPoint, int toRoomId, CPOINT toPoint,
                             Side direction, CPOINT fromPoint2, CPOINT toPoint2) {
  roomId = {fromRoomId, toRoomId};
  sliceDirection = direction;
  SetLine(fromPoint, fromPoint2, HalfWay(fromPoint2, toPoint2), toPoint2, toPoint);
  return *this;
}

HALLWAY& HALLWAY::createLtype(int fromRoomId, CPOINT fromPoint, int toRoomId, CPOINT toPoint,
                              Side fromDirection, Side toDirection) {
  roomId = {fromRoomId, toRoomId};
  for (const Corner& corner : kCorners) {
    if (corner.from != fromDirection || corner.to != toDirection) continue;
    // From a north door (5, 10) to a west door (8, 3) the points are (5, 10), (5, 9), (5, 3), (7,
    // 3), (8, 3).
    SetPoints({fromPoint, fromPoint + StepTo(corner.firstStep),
               Meeting(fromDirection, toPoint, fromPoint), toPoint + StepTo(corner.lastStep),
               toPoint});
  }
  return *this;
}

HALLWAY& HALLWAY::createSlider() {
  // Only the results of createLine have 4 or 6 points, so a second call changes nothing.
  if (pointCount != 4 && pointCount != 6) return *this;
  const CPOINT door = point[pointCount - 1];
  const CPOINT outside = point[pointCount - 2];
  const CPOINT firstTurn = point[1] + StepTo(sliceDirection);
  const CPOINT lastTurn = outside - StepTo(sliceDirection);
  // The middle leg starts in line with the first door, as point[2] does in both forms. The list is
  // complete before SetPoints overwrites the array it was read from.
  SetPoints({point[0], point[1], firstTurn, Meeting(sliceDirection, firstTurn, point[2]),
             Meeting(sliceDirection, lastTurn, point[2]), lastTurn, outside, door});
  return *this;
}

HALLWAY& HALLWAY::moveSlider(int v) {
  Configure::Log("Dev", IsVertical(sliceDirection) ? "move x" : "move y");
  // Across the hallway only: a vertical one moves by (v, 0). Without createSlider, point 4 of a
  // six-point hallway would be the cell outside the other door.
  const CPOINT offset = Meeting(sliceDirection, {0, 0}, {v, v});
  point[3] = point[3] + offset;
  point[4] = point[4] + offset;
  return *this;
}

HALLWAY& HALLWAY::moveDifference(CPOINT offset) {
  for (CPOINT& corner : point) corner = corner + offset;
  return *this;
}

std::string HALLWAY::ToString() const {
  std::string text;
  for (size_t i = 0; i < pointCount; ++i)
    text += std::to_string(i) + " " + point[i].ToString() + "\n";
  return text;
}

}  // namespace RogueLib::MAP::Generator
