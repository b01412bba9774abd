#include "dungeon/generation/layout/HALLWAY.h"

#include <algorithm>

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

}  // namespace

void HALLWAY::SetPoints(std::initializer_list<CPOINT> points) {
  std::ranges::copy(points, point.begin());
  pointCount = points.size();
}

HALLWAY& HALLWAY::createLine(int fromRoomId, CPOINT fromPoint, int toRoomId, CPOINT toPoint,
                             Side direction, CPOINT fromPoint2, CPOINT toPoint2) {
  roomId = {fromRoomId, toRoomId};
  sliceDirection = direction;
  const CPOINT way = toPoint2 - fromPoint2;
  const CPOINT halfWay = fromPoint2 + CPOINT(way.x / 2, way.y / 2);
  const CPOINT firstBend = Meeting(direction, halfWay, fromPoint2);
  const CPOINT secondBend = Meeting(direction, halfWay, toPoint2);
  if (firstBend == secondBend) {
    SetPoints({fromPoint, fromPoint2, toPoint2, toPoint});
  } else {
    SetPoints({fromPoint, fromPoint2, firstBend, secondBend, toPoint2, toPoint});
  }
  return *this;
}

HALLWAY& HALLWAY::createLtype(int fromRoomId, CPOINT fromPoint, int toRoomId, CPOINT toPoint,
                              Side fromDirection, Side toDirection) {
  roomId = {fromRoomId, toRoomId};
  for (const Corner& corner : kCorners) {
    if (corner.from != fromDirection || corner.to != toDirection) continue;
    SetPoints({fromPoint, fromPoint + StepTo(corner.firstStep),
               Meeting(fromDirection, toPoint, fromPoint), toPoint + StepTo(corner.lastStep),
               toPoint});
  }
  return *this;
}

HALLWAY& HALLWAY::createSlider() {
  if (pointCount != 4 && pointCount != 6) return *this;
  const CPOINT door = point[pointCount - 1];
  const CPOINT outside = point[pointCount - 2];
  const CPOINT firstTurn = point[1] + StepTo(sliceDirection);
  const CPOINT lastTurn = outside - StepTo(sliceDirection);
  SetPoints({point[0], point[1], firstTurn, Meeting(sliceDirection, firstTurn, point[2]),
             Meeting(sliceDirection, lastTurn, point[2]), lastTurn, outside, door});
  return *this;
}

HALLWAY& HALLWAY::moveSlider(int v) {
  const CPOINT offset = Meeting(sliceDirection, {0, 0}, {v, v});
  point[3] = point[3] + offset;
  point[4] = point[4] + offset;
  return *this;
}

HALLWAY& HALLWAY::moveDifference(CPOINT offset) {
  for (CPOINT& corner : point) corner = corner + offset;
  return *this;
}

}  // namespace RogueLib::MAP::Generator
