#pragma once

#include "foundation/json/JsonFwd.h"
#include "masterdata/tables/core/Row.h"

namespace Master {

// One kind of dungeon item. All items of the kind share the row.
class Item : public RowOf<Item> {
 public:
  // What becomes of a folder that is put down or thrown.
  enum class ACTION_PUTON_TYPE { NONE = 0, BROKEN = 1, LOST = 2, NOT = 3 };
  enum class ACTION_THROW_TYPE { NONE = 0, BROKEN = 1, LOST = 2, NOT = 3 };

  COLUMN(1, int32_t, Id);
  COLUMN(2, int32_t, SortId);
  COLUMN(3, std::string, ItemCode);
  COLUMN(4, std::string, Mapchip);
  COLUMN(5, std::string, Name);
  COLUMN(6, std::string, NameZhTw);
  COLUMN(7, std::string, Type);
  COLUMN(8, std::string, FittingType);
  COLUMN(9, std::string, Attribute);
  COLUMN(10, std::string, Param);
  COLUMN(11, int32_t, AttackAdjust);
  COLUMN(12, int32_t, DefenseAdjust);
  COLUMN(13, int32_t, CirticalHitRate);
  COLUMN(14, int32_t, Durability);
  COLUMN(15, int32_t, MergeCount);
  COLUMN(16, int32_t, Rarity);
  COLUMN(17, int32_t, Price);
  COLUMN(18, std::string, SoundName);
  COLUMN(19, bool, IsPickup);
  COLUMN(20, bool, IsSwing);
  COLUMN(21, bool, IsUse);
  COLUMN(22, bool, IsDrop);
  COLUMN(23, bool, IsExclusive);
  COLUMN(24, std::string, ExtraType);
  COLUMN(25, std::string, Description);
  COLUMN(26, int32_t, StackItemId);
  COLUMN(27, int32_t, StackItemNum);
  COLUMN(28, int32_t, DummyItemNameNo);
  COLUMN(29, bool, IsInExItem);
  COLUMN(30, bool, IsShot);
  COLUMN(31, std::string, NameZhHk);
  COLUMN(32, std::string, DescZhTw);
  COLUMN(33, std::string, DescZhHk);
  COLUMN(34, std::string, NameEn);
  COLUMN(35, std::string, DescEn);

  // Param as an object, parsed once; none when the text is no object. Setting it rewrites Param as
  // compact text, which others search.
  const std::shared_ptr<const Json>& ParamJson() const { return paramJson_; }
  void SetParamJson(Json json);
  void SetParam(std::string text);
  void SetDummyItemNameNo(int32_t number) { DummyItemNameNo = number; }

  bool IsGold() const;
  bool IsArrow() const;
  bool IsFolder() const;
  bool IsInEx() const;
  bool IsTakeFromFolder() const;
  bool IsSpecialSkill() const;
  ACTION_PUTON_TYPE IfPutOn() const;
  ACTION_THROW_TYPE IfThrow() const;

  // What the item does at an event such as "throw"; null when it does nothing. Belongs to the row.
  const Json* ActionCommand(std::string_view eventName) const;

 private:
  const Json* Member(const char* name) const;
  int FateOfFolder(const char* event) const;

  std::shared_ptr<const Json> paramJson_;
};

}  // namespace Master
