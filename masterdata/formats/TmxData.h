#pragma once

// Room maps: the cells of a room or of a whole floor, as a map maker drew them. The record has one
// plane after the other, each with all cells, the northern row first.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct TmxData {
  struct MapChipData {
    int32_t mapchipBase = 0;
    int32_t mapchipBack = 0;
    int32_t mapchipBackFront = 0;
    int32_t mapchipFront = 0;
    int32_t roomId = 0;
    int32_t enemyType = 0;
    int32_t itemType = 0;
    int32_t trapType = 0;
    std::string eventCommand;
    std::string damageCommand;
    uint8_t startgoal = 0;  // start mark in the low four bits, goal mark in the high ones
    uint8_t floortype = 0;
    uint8_t attribute = 0;
    uint8_t control = 0;
    uint8_t specialtype = 0;
  };

  int32_t width = 0;                          // up to 255
  int32_t height = 0;                         // up to 255
  std::vector<MapChipData> mapChipDataList;   // the cell (x, y) is entry y * width + x
  std::vector<std::string> idxValueDataList;  // JSON texts

  static TmxData Parse(std::string_view record);  // throws when the record is too short
  std::string Pack() const;
};
