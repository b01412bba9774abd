/*
 * Adds up the attack, defense and element factors that carried items give, then writes the totals
 * onto the player. AddBag sends each item with a property object to AddItem, which settles a rate
 * and a count and hands the matching status objects to AddStatus. The sums live in the object, so
 * AddBag must come before WriteTo, and a second AddBag on the same object would count the bag
 * twice.
 */
#include "dungeon/combat/ItemBonuses.h"

#include <span>

#include "dungeon/player/Tools.h"
#include "dungeon/player/bag/Items.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib {
namespace {

// It belongs to the row.
const Json* PropertyOf(const ItemData* item) {
  const auto row = item ? item->ExcelData() : nullptr;
  return row ? MemberOf(row->ParamJson().get(), "property") : nullptr;
}

// Factors add up: two of 1.5 make 2.
void AddFactors(std::span<float> sums, const Json* factors, float rate, int count) {
  if (!factors || !factors->is_array()) return;
  // The loop stops at the first entry that is not a number, so later ones add nothing either.
  // Entries beyond the known elements are ignored.
  for (size_t i = 0; i < sums.size() && i < factors->size() && (*factors)[i].is_number(); ++i) {
    // Only the part above 1 is added, because the sums start at 1: a factor of 1.5 at rate 1 and
    // count 2 adds 1, giving 2.
    sums[i] += static_cast<float>(count) * (rate * (*factors)[i].get<float>() - 1.0f);
  }
}

}  // namespace

bool ItemBonuses::AreOn() { return Configure::GetBool("ITEM.PROPERTY.STATUS"); }

void ItemBonuses::AddBag(const PlayerManager& manager) {
  for (const PLAYER::BAG& item : manager.playerClass.bag) {
    if (item.itemNo == 0) continue;
    if (const Json* property = PropertyOf(&item)) AddItem(manager, item, property);
  }
}

void ItemBonuses::AddItem(const PlayerManager& manager, const PLAYER::BAG& item,
                          const Json* property) {
  const PLAYER::BAG* folder = manager.BagSlot(item.parentNo);
  const float rate = folder ? RealOf(property, "folder_status_rate", 1) : 1.0f;
  if (rate == 0) return;

  if (FlagOf(property, "have_status") || (item.IsEquipment() && FlagOf(property, "equip_status"))) {
    int count = 1;
    if (IsFolder(item)) {
      count = IntOf(property, "folder_status_count", 1);
      if (FlagOf(property, "in_item_status_count")) AddTo(count, manager.FolderCount(item.itemNo));
    }
    // An item whose own status counts ends here, so its "folder_status" is not read as well.
    return AddStatus(MemberOf(property, "status"), rate, count);
  }

  const Json* entries = MemberOf(property, "folder_status");
  if (item.parentNo == 0 || !entries || !entries->is_array()) return;
  // Such a folder already raises its own count for its contents, so the entries of the item inside
  // are left out.
  if (FlagOf(PropertyOf(folder), "in_item_status_count")) return;
  const std::string tag = TextOf(PropertyOf(folder), "tag");
  for (const Json& entry : *entries) {
    if (TextOf(&entry, "folder_status_tag") == tag) AddStatus(MemberOf(&entry, "status"), rate, 1);
  }
}

void ItemBonuses::AddStatus(const Json* status, float rate, int count) {
  const auto points = [&](std::string_view key) {
    // The count is applied in 64 bits before the rate and the rounding: 3 points, count 3 and rate
    // 0.5 make 4.5 and so 4, not three times 1.
    return Floored(rate * static_cast<float>(int64_t{IntOf(status, key)} * count));
  };
  AddTo(attack_, points("attack"));
  AddTo(defense_, points("defense"));
  const Json* element = MemberOf(status, "element");
  AddFactors(attackFactors_, MemberOf(element, "attack"), rate, count);
  AddFactors(defenseFactors_, MemberOf(element, "defense"), rate, count);
}

void ItemBonuses::WriteTo(PLAYER::DATA& player) const {
  player.adjust.attackItem = attack_;
  player.adjust.defenseItem = defense_;
  player.elementAttack.fill(100);
  player.elementDefense.fill(100);
  for (size_t i = 0; i < attackFactors_.size(); ++i) {
    // The player holds percentages, so a sum of 1.5 is written as 150.
    player.elementAttack[i] = Calculation::RoundHalfEven(100.0f * attackFactors_[i]);
    player.elementDefense[i] = Calculation::RoundHalfEven(100.0f * defenseFactors_[i]);
  }
}

}  // namespace RogueLib
