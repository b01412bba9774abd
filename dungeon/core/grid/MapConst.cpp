#include "dungeon/core/grid/MapConst.h"

#include "engine/object/Registry.h"

namespace RogueLib::MAP {

void CONST::Register() {
  engine::Registry::Class<CONST>("RogueLib.MAP.CONST")
      .ForScripts()
      .Field("MAX_WIDTH", &CONST::MAX_WIDTH)
      .Field("MAX_HEIGHT", &CONST::MAX_HEIGHT)
      .Field("FLOOR_WIDTH", &CONST::FLOOR_WIDTH)
      .Field("FLOOR_HEIGHT", &CONST::FLOOR_HEIGHT)
      .Field("FLOOR_LEFT", &CONST::FLOOR_LEFT)
      .Field("FLOOR_TOP", &CONST::FLOOR_TOP)
      .Field("FLOOR_RIGHT", &CONST::FLOOR_RIGHT)
      .Field("FLOOR_BOTTOM", &CONST::FLOOR_BOTTOM)
      .Field("MAX_FOOR_ITEM", &CONST::MAX_FOOR_ITEM)
      .Field("MAX_FOOR_TRAP", &CONST::MAX_FOOR_TRAP)
      .Field("MAX_FOOR_EVENT", &CONST::MAX_FOOR_EVENT)
      .Field("MAP_VIEW_DX", &CONST::MAP_VIEW_DX)
      .Field("MAP_VIEW_DY", &CONST::MAP_VIEW_DY)
      .Field("ITEM_DROP_INDEX_START", &CONST::ITEM_DROP_INDEX_START)
      .Field("ITEM_ENEMY_INDEX_START", &CONST::ITEM_ENEMY_INDEX_START)
      .Field("ITEM_INDEX_START", &CONST::ITEM_INDEX_START)
      .Field("MAX_ITEM_NO", &CONST::MAX_ITEM_NO)
      .Field("MAX_ITEM_ADJUST", &CONST::MAX_ITEM_ADJUST)
      .Field("MAPCHIP_WALL_FLOOR", &CONST::MAPCHIP_WALL_FLOOR);
}

}  // namespace RogueLib::MAP
