/*
 * Fits ItemData to the player's bag: equipped items answer 0 to both loss chances, and the others
 * follow the base rules, which here find the parent in the bag instead of on the floor.
 */
#include "dungeon/core/items/PlayerBag.h"

#include "dungeon/Run.h"
#include "dungeon/core/damage/Calculation.h"
#include "engine/object/Registry.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib::PLAYER {

void BAG::Reset() {
  ItemData::Reset();
  sortValue = 0;
  isEquipmentBit = 0;
}

std::shared_ptr<BAG> BAG::Clone() const {
  auto clone = std::make_shared<BAG>(*this);
  clone->ShareParamJson(*this);
  return clone;
}

void BAG::GenerateSortValue() { sortValue = Calculation::getSortValue(); }

// With a MergeCount of 5 a folder gives 5 and another item 1; with 0 both give 0.
int BAG::CountOfNew(const Master::Item& row) {
  return row.IsFolder() ? row.MergeCount : row.MergeCount > 0;
}

int BAG::PercentOfRelease() const { return IsEquipment() ? 0 : ItemData::PercentOfRelease(); }

int BAG::PercentOfStolen() const { return IsEquipment() ? 0 : ItemData::PercentOfStolen(); }

const ItemData* BAG::Container() const {
  // Numbers start at 1, so parent 3 is bag[2]; a number outside the bag gives none.
  const auto& bag = run::Player().bag;
  return parentNo > 0 && parentNo <= static_cast<int>(bag.size()) ? &bag[parentNo - 1] : nullptr;
}

void BAG::Register() {
  engine::Registry::Class<BAG, ItemData>("RogueLib.PLAYER.BAG")
      .ForScripts()
      .Fields<&BAG::sortValue, &BAG::isEquipmentBit>()
      .Property<&BAG::IsEquipment>("IsEquipment")
      .Operations<&BAG::Clone>();
}

}  // namespace RogueLib::PLAYER
