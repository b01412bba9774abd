#pragma once

#include <memory>

#include "dungeon/core/items/ItemData.h"

namespace RogueLib::MAP::ITEM {

// An item on the floor, in a container there, or carried by an enemy.
class DATA : public ItemData {
 public:
  uint8_t isFloorBit = 0;  // lies on the floor
  uint8_t isShowBit = 0;   // is drawn on the map

  DATA() { Reset(); }

  bool IsFloor() const { return isFloorBit != 0; }
  bool IsShow() const { return isShowBit != 0; }

  void Reset();
  void Copy(const DATA& data) { *this = data; }
  std::shared_ptr<DATA> Clone() const;  // shares the parameters with this one

  static void Register();
};

}  // namespace RogueLib::MAP::ITEM
