#pragma once

#include <array>
#include <cstdlib>
#include <string>

#include "dungeon/generation/layout/Side.h"

namespace RogueLib::MAP::Generator {

// The place of one room on the coarse grid, and by side the rooms to which it is linked.
struct CCONNECTION {
  static constexpr int kNoLink = -1;
  static constexpr CPOINT kGridReach{1, 2};  // from the first room, which lies on (0, 0)
  using Links = std::array<int, 4>;

  int roomNo = 0;  // its slot
  CPOINT position;
  Links direction = {kNoLink, kNoLink, kNoLink, kNoLink};  // a straight hallway is possible
  Links exdirection = direction;                           // one around a corner is
  Links hallwayDirection = direction;                      // there is one, or must be

  static bool IsOnGrid(CPOINT place) {
    return std::abs(place.x) <= kGridReach.x && std::abs(place.y) <= kGridReach.y;
  }

  bool isRoom(int slot) const { return roomNo == slot; }
  bool isPosition(CPOINT place) const { return position == place; }
  bool isAnyDirection(Side side) const {
    return direction[side] != kNoLink || exdirection[side] != kNoLink;
  }
  void resetDirection(Side side) {
    direction[side] = exdirection[side] = hallwayDirection[side] = kNoLink;
  }

  std::string ToString() const {
    const auto line = [](const Links& links) {
      std::string text;
      for (const int slot : links) text += slot == kNoLink ? "x" : std::to_string(slot);
      return text + "\n";
    };
    return "roomNo:" + std::to_string(roomNo) + " pos:" + std::to_string(position.x) + "," +
           std::to_string(position.y) + "\n dir:" + line(direction) +
           "Hdir:" + line(hallwayDirection) + "Edir:" + line(exdirection);
  }
};

}  // namespace RogueLib::MAP::Generator
