/*
 * Ties a room row to its map: the doors are gathered per side from the map's tiles, and each tile
 * is numbered by the room it belongs to. The constructor does all the work, and the object is only
 * read afterwards. ParseRoom marks the area tiles and grows them to take in the walls, then
 * PickUpRoom numbers one connected area at a time. Row and map are held by reference and must
 * outlive the object.
 */
#include "dungeon/generation/layout/RoomTemplate.h"

#include <algorithm>

#include "dungeon/paths/Steps.h"
#include "engine/system/Error.h"
#include "masterdata/tables/dungeon/RoomData.h"

namespace RogueLib::MAP::Generator {

RoomTemplate::RoomTemplate(const Master::RoomData& roomRow)
    : row(roomRow), tmx(MapBase::RoomMap(roomRow.TmxFileName)) {
  if (row.Width != tmx.width || row.Height != tmx.height) {
    throw engine::Error("Room map " + row.TmxFileName + " has not the size that its row gives");
  }
  ForEachTile(tmx, {0, 0}, [this](Tile tile, CPOINT place) {
    for (const Side side : kSides) {
      if (tile.IsDoorTo(side)) doors_[side].push_back(place);
    }
  });
  ParseRoom();
}

// Answers from the row's bits, not from doors_: a Direction of 5 is 1 + 4, so north and east.
bool RoomTemplate::HasDoor(Side side) const { return (row.Direction & (1 << side)) != 0; }

bool RoomTemplate::Contains(CPOINT tile) const {
  return tile.x >= 0 && tile.x < tmx.width && tile.y >= 0 && tile.y < tmx.height;
}

void RoomTemplate::ParseRoom() {
  const auto isMarked = [this](CPOINT tile) {
    // Contains has to be asked first: x = -1 would otherwise index the last tile of the row above.
    return Contains(tile) && Tile{tmx.mapChipDataList[IndexOf(tile)]}.IsRoomArea();
  };
  // In the last two columns and rows an area neither grows nor begins.
  const CPOINT lastGrown(tmx.width - 3, tmx.height - 3);

  std::vector<bool> isArea(tmx.mapChipDataList.size());
  ForEachTile(tmx, {0, 0}, [&](Tile tile, CPOINT place) {
    const auto touches = [&](const Step& step) { return isMarked(place + step.offset); };
    const bool mayGrow = place.x <= lastGrown.x && place.y <= lastGrown.y;
    // Growth looks at the map's own marks and not at isArea, so an area widens by one step and no
    // further.
    isArea[IndexOf(place)] = tile.IsRoomArea() || (mayGrow && std::ranges::any_of(kSteps, touches));
  });
  rooms_.resize(isArea.size());
  ForEachCell({0, 0}, lastGrown, [&](CPOINT place) {
    if (isArea[IndexOf(place)]) PickUpRoom(place, isArea);
  });
}

void RoomTemplate::PickUpRoom(CPOINT seed, std::vector<bool>& isArea) {
  ++roomCount_;
  for (std::vector<CPOINT> open = {seed}; !open.empty();) {
    const CPOINT tile = open.back();
    open.pop_back();
    if (!Contains(tile) || !isArea[IndexOf(tile)]) continue;
    // Clearing the mark ends the fill: several neighbours may push a tile, but it is numbered
    // once. Only the four sides connect, so areas that meet just at a corner become two rooms.
    isArea[IndexOf(tile)] = false;
    rooms_[IndexOf(tile)] = roomCount_;
    for (const Side side : kSides) open.push_back(tile + StepTo(side));
  }
}

}  // namespace RogueLib::MAP::Generator
