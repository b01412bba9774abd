#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "dungeon/generation/layout/MapBase.h"

namespace RogueLib::MAP::Generator {

// A floor that somebody has drawn as one room map, the layout. Its objects of the type "random" are
// slots, each filled with a room of its size out of the stage's random groups.
class MapTypeA final : public MapBase {
 public:
  using MapBase::MapBase;

 private:
  void GenerateMap() override;

  std::string ChooseLayout() const;
  void StampLayout(const TmxData& layout);
  void CountLayoutPoints();
  void FillSlot(const std::string& objectText);
  const Master::RoomData* selectRoom(int width, int height) const;
  void StampRoomTile(Tile tile, POINT place, int roomNo);
  void OpenDoor(POINT place);
  void WriteTile(Tile tile, POINT place, bool isWall);

  std::vector<int32_t> roomGroupIdList;
  bool layoutHasStart_ = false;
};

}  // namespace RogueLib::MAP::Generator
