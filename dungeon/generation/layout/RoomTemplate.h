#pragma once

#include <array>
#include <vector>

#include "dungeon/generation/layout/MapBase.h"
#include "dungeon/generation/layout/Side.h"

namespace RogueLib::MAP::Generator {

// A row of the table of rooms with what its room map says about doors and rooms.
class RoomTemplate {
 public:
  explicit RoomTemplate(const Master::RoomData& row);  // throws when the map is not the row's

  const Master::RoomData& row;
  const TmxData& tmx;

  bool HasDoor(Side side) const;  // says the row
  const std::vector<CPOINT>& getDoorList(Side side) const { return doors_[side]; }

  // One map may hold several rooms: areas that do not touch, each with the walls around it.
  int RoomCount() const { return roomCount_; }
  int RoomAt(CPOINT tile) const { return rooms_[IndexOf(tile)]; }  // from 1; 0 for none

 private:
  size_t IndexOf(CPOINT tile) const { return static_cast<size_t>(tile.y) * tmx.width + tile.x; }
  bool Contains(CPOINT tile) const;
  void ParseRoom();
  void PickUpRoom(CPOINT seed, std::vector<bool>& isArea);

  std::array<std::vector<CPOINT>, 4> doors_;
  std::vector<int> rooms_;
  int roomCount_ = 0;
};

}  // namespace RogueLib::MAP::Generator
