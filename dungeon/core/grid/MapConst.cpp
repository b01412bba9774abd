/*
 * Publishes the floor sizes and the item number limits to scripts under the name
 * RogueLib.MAP.CONST. The list is written out by hand, so a constant added to the struct is not
 * published here until it is listed too.
 */
#include "dungeon/core/grid/MapConst.h"

#include "engine/object/Registry.h"

namespace RogueLib::MAP {

void CONST::Register() {
  engine::Registry::Class<CONST>("RogueLib.MAP.CONST")
      .ForScripts()
      .Fields<&CONST::MAX_WIDTH, &CONST::MAX_HEIGHT, &CONST::FLOOR_WIDTH, &CONST::FLOOR_HEIGHT,
              &CONST::FLOOR_LEFT, &CONST::FLOOR_TOP, &CONST::FLOOR_RIGHT, &CONST::FLOOR_BOTTOM,
              &CONST::MAX_FOOR_ITEM, &CONST::MAX_FOOR_TRAP, &CONST::MAX_FOOR_EVENT,
              &CONST::MAP_VIEW_DX, &CONST::MAP_VIEW_DY, &CONST::ITEM_DROP_INDEX_START,
              &CONST::ITEM_ENEMY_INDEX_START, &CONST::ITEM_INDEX_START, &CONST::MAX_ITEM_NO,
              &CONST::MAX_ITEM_ADJUST, &CONST::MAPCHIP_WALL_FLOOR>();
}

}  // namespace RogueLib::MAP
