#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/object/Ref.h"
#include "foundation/json/JsonFwd.h"

namespace Master {
class Item;
}

namespace RogueLib {

// One item of a run: what it is, who holds it, its wear and its bonuses. Whether its kind is
// identified belongs to all items of the kind. Holders move items by copying them; a number of 0 is
// no item. A copy is an object of its own: an engine::Ref to an item, which is what scripts keep,
// reads as none once that very record is gone.
class ItemData : public engine::Object {
 public:
  int itemNo = 0;    // see MAP::CONST for the ranges
  int parentNo = 0;  // the container that it is in
  int excelId = 0;   // its row
  int durability = 0;
  int attackAdjust = 0;
  int defenseAdjust = 0;
  int attackPercent = 0;
  int defensePercent = 0;
  int stackCount = 0;
  int fitted = 0;

  uint8_t isGetNotificationBit = 0;  // the first find was announced
  uint8_t isPickupedBit = 0;
  uint8_t isJudgeBit = 0;  // says nothing about the kind: ask IsJudge
  uint8_t isCurseBit = 0;
  uint8_t isCoatingBit = 0;

  ItemData();
  ItemData(const ItemData& data) : ItemData() { Copy(data); }
  ItemData& operator=(const ItemData& data) {
    Copy(data);
    return *this;
  }

  std::shared_ptr<Master::Item> ExcelData() const;  // none without a row

  bool IsGetNotification() const { return isGetNotificationBit != 0; }
  void SetIsGetNotification(bool value) { isGetNotificationBit = value; }
  bool IsPickuped() const { return isPickupedBit != 0; }
  void SetIsPickuped(bool value) { isPickupedBit = value; }
  bool IsCurse() const { return isCurseBit != 0; }
  void SetIsCurse(bool value) { isCurseBit = value; }
  bool IsCoating() const { return isCoatingBit != 0; }
  void SetIsCoating(bool value) { isCoatingBit = value; }

  // Identifying one item identifies its kind for the rest of the run; nothing undoes that.
  bool IsJudge() const;
  void SetIsJudge(bool value);

  // The name that the player sees, with the bonuses.
  std::string JudgedName() const;

  // Keeps the durability within 0 to 99 and answers the change; a loss that ends at 0 is answered
  // as the positive number there was.
  int AddDurability(int value);

  // Free parameters. A text that begins with "{" is a JSON object; the two forms follow each other.
  // Copying an item copies its parameters, but clones share the object until one of them is reset.
  const std::string& param() const { return param_; }
  void SetParam(std::string text);
  const Json& paramJson() const { return *paramJson_; }
  void SetParamJson(Json json);
  bool IsValue(std::string_view valueName) const;
  void SetBool(std::string_view valueName, bool value);

  // What its row allows; nothing without a row.
  bool IsUse() const;
  bool IsPickup() const;
  bool IsPutOn() const;
  bool IsThrow() const;
  bool IsInReadyItem() const { return true; }
  bool IsIntoReadyItem() const { return true; }

  // Chances in percent that the item is let go of, and that a thief gets it.
  virtual int PercentOfRelease() const;
  virtual int PercentOfStolen() const;

  void Reset();
  void Copy(const ItemData& data);

  static void Register();

 protected:
  // The item numbered parentNo in the hands of the same holder: here, the table of the floor.
  virtual const ItemData* Container() const;

  // Makes this copy a clone.
  void ShareParamJson(const ItemData& original) { paramJson_ = original.paramJson_; }

 private:
  std::string WithBonuses(std::string name) const;

  std::string param_;
  std::shared_ptr<Json> paramJson_;
};

}  // namespace RogueLib
