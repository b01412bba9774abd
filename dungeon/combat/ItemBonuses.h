#pragma once

// What the items in the bag add to the player, by the "property" of their rows:
//
//   {"have_status": true, "status": {"attack": 3, "element": {"defense": [1, 1.5, 1, 1, 1, 1]}}}
//
// "equip_status" counts only while the item is equipped. A folder counts "folder_status_count"
// times, and with "in_item_status_count" once more for each item in it. Inside a folder an item
// counts by its "folder_status_rate", and each entry of its "folder_status" whose
// "folder_status_tag" is the folder's "tag". What is malformed adds nothing.

#include <array>

#include "dungeon/core/characters/ElementType.h"
#include "foundation/json/JsonFwd.h"

namespace RogueLib {

class PlayerManager;
namespace PLAYER {
class BAG;
class DATA;
}  // namespace PLAYER

class ItemBonuses {
 public:
  static bool AreOn();  // a setting

  void AddBag(const PlayerManager& manager);
  void WriteTo(PLAYER::DATA& player) const;

 private:
  using Factors = std::array<float, ELEMENT::kElementCount>;

  void AddItem(const PlayerManager& manager, const PLAYER::BAG& item, const Json* property);
  void AddStatus(const Json* status, float rate, int count);

  int attack_ = 0;
  int defense_ = 0;
  Factors attackFactors_ = {1, 1, 1, 1, 1, 1};
  Factors defenseFactors_ = {1, 1, 1, 1, 1, 1};
};

}  // namespace RogueLib
