#pragma once

namespace RogueLib::MAP {

// The size of a floor and the numbers that items carry. An item's number tells who holds it: the
// bag 1 to 64, an enemy 148 to 191, the floor 192 to 254.
struct CONST {
  static constexpr int MAX_WIDTH = 42;
  static constexpr int MAX_HEIGHT = 68;
  static constexpr int FLOOR_WIDTH = 38;
  static constexpr int FLOOR_HEIGHT = 60;
  static constexpr int FLOOR_LEFT = 2;
  static constexpr int FLOOR_TOP = 4;
  static constexpr int FLOOR_RIGHT = 38;
  static constexpr int FLOOR_BOTTOM = 62;
  static constexpr int MAX_FOOR_ITEM = 32;
  static constexpr int MAX_FOOR_TRAP = 64;
  static constexpr int MAX_FOOR_EVENT = 20;
  static constexpr int MAP_VIEW_DX = 3;
  static constexpr int MAP_VIEW_DY = 5;
  static constexpr int ITEM_DROP_INDEX_START = 72;
  static constexpr int ITEM_ENEMY_INDEX_START = 148;
  static constexpr int ITEM_INDEX_START = 192;
  static constexpr int MAX_ITEM_NO = 255;
  static constexpr int MAX_ITEM_ADJUST = 99;
  static constexpr int MAPCHIP_WALL_FLOOR = 6;

  static void Register();
};

}  // namespace RogueLib::MAP
