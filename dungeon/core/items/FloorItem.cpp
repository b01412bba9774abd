/*
 * Adds the two floor flags to what ItemData resets, clones and shows to scripts.
 */
#include "dungeon/core/items/FloorItem.h"

#include "engine/object/Registry.h"

namespace RogueLib::MAP::ITEM {

void DATA::Reset() {
  ItemData::Reset();
  isFloorBit = isShowBit = 0;
}

std::shared_ptr<DATA> DATA::Clone() const {
  auto clone = std::make_shared<DATA>(*this);
  // The copy just made has parameters of its own; this puts the original's object in their place.
  clone->ShareParamJson(*this);
  return clone;
}

void DATA::Register() {
  engine::Registry::Class<DATA, ItemData>("RogueLib.MAP.ITEM.DATA")
      .ForScripts()
      .Fields<&DATA::isFloorBit, &DATA::isShowBit>()
      .Property<&DATA::IsFloor>("IsFloor")
      .Property<&DATA::IsShow>("IsShow")
      .Operations<&DATA::Clone>();
}

}  // namespace RogueLib::MAP::ITEM
