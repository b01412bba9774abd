#pragma once

#include <cstdint>
#include <memory>

#include "dungeon/core/items/ItemData.h"

namespace RogueLib::PLAYER {

// A slot of the player's bag. Slot i holds the item numbered i + 1, or none. What the player has
// equipped is neither let go of nor stolen.
class BAG : public ItemData {
 public:
  int64_t sortValue = 0;  // orders the bag; at first the second in which the item was put in
  uint8_t isEquipmentBit = 0;

  BAG() { Reset(); }

  bool IsEquipment() const { return isEquipmentBit != 0; }

  void Reset();
  void Copy(const BAG& data) { *this = data; }
  std::shared_ptr<BAG> Clone() const;  // shares the parameters with this one
  void GenerateSortValue();

  static int CountOfNew(const Master::Item& row);  // a folder's is what it can hold

  int PercentOfRelease() const override;
  int PercentOfStolen() const override;

  static void Register();

 protected:
  const ItemData* Container() const override;
};

}  // namespace RogueLib::PLAYER
