#include "dungeon/core/items/FloorItem.h"

namespace RogueLib::MAP::ITEM {

void DATA::Reset() {
  ItemData::Reset();
  isFloorBit = isShowBit = 0;
}

std::shared_ptr<DATA> DATA::Clone() const {
  auto clone = std::make_shared<DATA>(*this);
  clone->ShareParamJson(*this);
  return clone;
}

}  // namespace RogueLib::MAP::ITEM
