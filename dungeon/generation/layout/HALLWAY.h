#pragma once

#include <array>
#include <span>
#include <string>
#include <utility>

#include "dungeon/generation/layout/Side.h"

namespace RogueLib::MAP::Generator {

// A hallway as its corners: a door, the cell outside it, the bends, the cell outside the other
// door, and that door.
class HALLWAY {
 public:
  std::array<int, 2> roomId = {};

  std::span<const CPOINT> Points() const { return std::span(point).first(pointCount); }
  std::span<const CPOINT> BetweenTheDoors() const { return Points().subspan(1, pointCount - 2); }
  bool Joins(int a, int b) const {
    return roomId == std::array{a, b} || roomId == std::array{b, a};
  }

  // Two points that follow each other, the north-western one first.
  static std::pair<CPOINT, CPOINT> SegmentEnds(CPOINT a, CPOINT b) {
    return a.x + a.y <= b.x + b.y ? std::pair(a, b) : std::pair(b, a);
  }

  // Leaves the first room by `direction`; straight, or with one crossing half way. Without
  // the two cells outside the doors, they lie next to the doors and half way is between the doors.
  HALLWAY& createLine(int fromRoomId, CPOINT fromPoint, int toRoomId, CPOINT toPoint,
                      Side direction);
  HALLWAY& createLine(int fromRoomId, CPOINT fromPoint, int toRoomId, CPOINT toPoint,
                      Side direction, CPOINT fromPoint2, CPOINT toPoint2);

  // Around one corner. Sides that are in line make none: it then keeps its points.
  HALLWAY& createLtype(int fromRoomId, CPOINT fromPoint, int toRoomId, CPOINT toPoint,
                       Side fromDirection, Side toDirection);

  // Gives a hallway of createLine a middle leg, points 3 and 4, that can be moved sideways.
  HALLWAY& createSlider();
  HALLWAY& moveSlider(int v);

  HALLWAY& moveDifference(CPOINT offset);

  std::string ToString() const;  // a line for each point

 private:
  void SetLine(CPOINT fromPoint, CPOINT fromPoint2, CPOINT halfWay, CPOINT toPoint2,
               CPOINT toPoint);
  void SetPoints(std::initializer_list<CPOINT> points);

  std::array<CPOINT, 8> point;
  size_t pointCount = 0;
  Side sliceDirection = kNorth;
};

}  // namespace RogueLib::MAP::Generator
