#pragma once

// A room map as people draw it: what each character stands for, then the map itself.
//
//   # A small room with a way out in the north.
//   doors: north
//   legend:
//     X: base 12                       # a wall
//     .: base 3, floortype 1
//     S: like ., startgoal 1
//     E: like .
//       eventCommand: {"type": "message", "text": "E12"}
//   map:
//   XX.XX
//   X...X
//   XS.EX
//   XXXXX
//
// Cells have the members of TmxData::MapChipData; base, back, backfront and front are short for its
// layers of chips. A blank is an empty cell. A map may take the head of another file with "legend
// of: NAME" and add its own. Extra elements of the map, one JSON object each, are lines "value:
// {...}".
//
// With "walls: CHIPS" nobody has to draw the edges of walls: each wall without a back chip gets the
// piece of that chip list that fits the open ground around it. So does water, where the file has a
// "bankChipNoDataList".

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/layout/Outline.h"
#include "masterdata/formats/TmxData.h"
#include "masterdata/tables/dungeon/RoomInfo.h"

namespace Packing {

struct MapSource {
  TmxData map;
  std::shared_ptr<Master::RoomInfo> info;      // its row in the table of rooms
  std::vector<std::pair<int, int32_t>> chips;  // the lines of its own legend that name one
};

// Gives the text of another file of the content, "maps/legend.map", or none.
using OtherSource = std::function<std::optional<std::string>(const std::string& file)>;

// A file without a picture is a legend for others; its map is empty.
MapSource ReadMap(std::string_view text, std::string_view name, const OtherSource& other,
                  engine::TextProblems& problems);

// Whether generators make a wall of the cell.
bool IsWall(const TmxData::MapChipData& cell);

}  // namespace Packing
