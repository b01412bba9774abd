/*
 * Answers what an item is called, what may be done with it and how likely it is to be lost, by
 * joining its own fields with the master row that excelId selects. The row is looked up anew for
 * each question and may be missing, so the code has an answer for that case. Identification is
 * kept in a table of ExcelDataManager, shared by items with the same ItemCode. The parameters live
 * twice, as text in param_ and as an object behind paramJson_, and the setters write both.
 * Subclasses override Container to say where a parent item is found.
 */
#include "dungeon/core/items/ItemData.h"

#include "dungeon/core/damage/Calculation.h"
#include "dungeon/core/run/Battle.h"
#include "dungeon/map/MapManager.h"
#include "engine/object/Registry.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonValue.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/formats/ExcelDataManager.h"

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::JsonUtil;

namespace RogueLib {
namespace {

// A chance in the "property" part of a row's parameters. Saves may hold items that content dropped.
int Property(const std::shared_ptr<Master::Item>& row, const char* name, int fallback) {
  // A missing row, a row without parameters and a missing "property" part all end in the fallback.
  const Json* property =
      row && row->ParamJson() ? JsonExtension::Find(*row->ParamJson(), "property") : nullptr;
  return property ? JsonExtension::GetOrDefault(*property, name, fallback) : fallback;
}

// The result points into the shared table, so a write through it reaches the whole kind. The row
// is needed only during the call, for its ItemCode, which is why callers may pass a temporary one.
Master::JudgeData* JudgeOf(const Master::Item* row) {
  if (!row) return nullptr;
  auto& kinds = ExcelDataManager::Instance()->nameDictCache;
  auto kind = kinds.find(row->ItemCode);
  return kind == kinds.end() ? nullptr : &kind.value();
}

// The minus sign comes with the number itself: 3 gives "+3", -2 gives "-2" and 0 gives nothing.
std::string Bonus(int value) {
  if (value == 0) return {};
  return (value > 0 ? "+" : "") + std::to_string(value);
}

}  // namespace

// Readers dereference paramJson_ without a check, so it holds an empty object from the start.
// Durability is still 0 here; Reset is what sets it to 100.
ItemData::ItemData() : paramJson_(std::make_shared<Json>(Json::object())) {}

std::shared_ptr<Master::Item> ItemData::ExcelData() const {
  const ExcelDataManager* tables = ExcelDataManager::Instance();
  return tables ? tables->GetItemData(excelId) : nullptr;
}

// An item without a row, or of a kind that the table does not know, counts as identified.
// JudgedName relies on this.
bool ItemData::IsJudge() const {
  if (excelId == 0) return true;
  const Master::JudgeData* kind = JudgeOf(ExcelData().get());
  return kind ? kind->isJudge : true;
}

void ItemData::SetIsJudge(bool value) {
  isJudgeBit = value;
  // With false only this item's bit changes, and IsJudge goes on answering by the kind.
  if (!value) return;
  if (Master::JudgeData* kind = JudgeOf(ExcelData().get())) kind->isJudge = true;
}

// Attack comes before defense: adjustments of 2 and -1 turn "X" into "X+2-1".
std::string ItemData::WithBonuses(std::string name) const {
  return std::move(name) + Bonus(attackAdjust) + Bonus(defenseAdjust);
}

std::string ItemData::JudgedName() const {
  static constexpr std::string_view kUnidentified[][2] = {{"arrow", "弓？"},
                                                          {"potion", "薬？"},
                                                          {"posion", "薬？"},
                                                          {"scrool", "巻物？"},
                                                          {"staff", "杖？"}};
  const ExcelDataManager& tables = *ExcelDataManager::Instance();
  if (IsJudge()) return WithBonuses(tables.GetItemName(excelId).value_or(""));

  // The row cannot be none here, since IsJudge answers true for an item without one.
  const auto row = ExcelData();
  std::string dummyName = tables.GetName(row->DummyItemNameNo);
  if (!dummyName.empty()) return WithBonuses(std::move(dummyName));

  // A copy, since scripts may keep what they get.
  const engine::Value given =
      Port<ScriptHooks>::Get().Execute("JudgeItemName", {std::make_shared<ItemData>(*this)});
  // A script's string is shown as it is, without the bonuses. A value of another type gives an
  // empty name, and only none goes on to the list by FittingType.
  if (const auto* name = std::get_if<std::string>(&given.content)) return *name;
  if (!given.IsNone()) return {};
  for (const auto& [fittingType, name] : kUnidentified) {
    if (row->FittingType == fittingType) return WithBonuses(std::string(name));
  }
  return "未鑑定";
}

// Results past either end are clamped: from 30, adding -50 stores 0 and answers 30; from 95,
// adding 10 stores 99 and answers 4. In between, the answer is the value itself, so -20 from 30
// answers -20.
int ItemData::AddDurability(int value) {
  const int old = durability;
  durability += value;
  if (durability < 0) {
    durability = 0;
    return old;
  }
  if (durability < 100) return value;
  durability = 99;
  return 99 - old;
}

void ItemData::SetParam(std::string text) {
  param_ = std::move(text);
  if (param_.starts_with('{')) {
    paramJson_ = std::make_shared<Json>(JsonUtil::Deserialize(param_));
  } else {
    // The object is emptied in place, so clones that share it see it empty too, while the branch
    // above gives this item a new object.
    paramJson_->clear();
  }
}

// Clones that shared the old object keep it, since this item moves to a new one.
void ItemData::SetParamJson(Json json) {
  paramJson_ = std::make_shared<Json>(std::move(json));
  param_ = paramJson_->dump();
}

bool ItemData::IsValue(std::string_view valueName) const {
  return JsonExtension::GetOrDefault(*paramJson_, valueName, false);
}

// Writes into the object that clones share, adding the name if it is missing. The text is then
// rebuilt from the object, so a plain text is replaced: after SetParam("abc"), setting "x" to true
// leaves {"x":true} in param_.
void ItemData::SetBool(std::string_view valueName, bool value) {
  (*paramJson_)[std::string(valueName)] = value;
  param_ = paramJson_->dump();
}

bool ItemData::IsUse() const {
  const auto row = ExcelData();
  return row && row->IsUse;
}

bool ItemData::IsPickup() const {
  const auto row = ExcelData();
  return row && row->IsPickup;
}

bool ItemData::IsPutOn() const {
  const auto row = ExcelData();
  return row && row->IfPutOn() != Master::Item::ACTION_PUTON_TYPE::NOT;
}

bool ItemData::IsThrow() const {
  const auto row = ExcelData();
  return row && row->IfThrow() != Master::Item::ACTION_THROW_TYPE::NOT;
}

// What lies in a container is not let go of on its own, whatever its row says.
int ItemData::PercentOfRelease() const {
  return parentNo != 0 ? 0 : Property(ExcelData(), "release", 100);
}

// Inside a container the item's chance is combined with the container's "in_item_stolen", which
// defaults to 0. A parent that is not found gives 0 as well.
int ItemData::PercentOfStolen() const {
  const int stolen = Property(ExcelData(), "stolen", 100);
  if (parentNo == 0) return stolen;
  const ItemData* container = Container();
  return container ? Calculation::CalcPercent(stolen,
                                              Property(container->ExcelData(), "in_item_stolen", 0))
                   : 0;
}

// The pointer is borrowed from the item table of the current battle's floor, and without a battle
// Current throws.
const ItemData* ItemData::Container() const {
  const auto& items = Battle::Current().Floor().itemDict;
  const auto item = items.find(parentNo);
  return item == items.end() ? nullptr : item->second.get();
}

// Not virtual: subclasses hide it and call it first, and a call through ItemData leaves their
// fields as they are.
void ItemData::Reset() {
  itemNo = parentNo = excelId = 0;
  durability = 100;
  attackAdjust = defenseAdjust = 0;
  attackPercent = defensePercent = 100;
  stackCount = fitted = 0;
  param_.clear();
  paramJson_ = std::make_shared<Json>(Json::object());  // clones keep theirs
  isCoatingBit = isGetNotificationBit = isPickupedBit = isJudgeBit = isCurseBit = 0;
}

// The copy constructor and the assignment both come through here, so a field that is not listed is
// lost in every copy, clones included.
void ItemData::Copy(const ItemData& data) {
  itemNo = data.itemNo;
  parentNo = data.parentNo;
  excelId = data.excelId;
  durability = data.durability;
  attackAdjust = data.attackAdjust;
  defenseAdjust = data.defenseAdjust;
  attackPercent = data.attackPercent;
  defensePercent = data.defensePercent;
  stackCount = data.stackCount;
  fitted = data.fitted;
  param_ = data.param_;
  // A separate object keeps later SetBool calls to one item. It also ends the sharing when a clone
  // is assigned to.
  paramJson_ = std::make_shared<Json>(*data.paramJson_);
  isGetNotificationBit = data.isGetNotificationBit;
  isPickupedBit = data.isPickupedBit;
  isJudgeBit = data.isJudgeBit;
  isCurseBit = data.isCurseBit;
  isCoatingBit = data.isCoatingBit;
}

// Scripts get the raw isJudgeBit as well as IsJudge, and the two can differ.
void ItemData::Register() {
  engine::Registry::Class<ItemData>("RogueLib.ItemData")
      .ForScripts()
      .Constructor<>()
      .Fields<&ItemData::itemNo, &ItemData::parentNo, &ItemData::excelId, &ItemData::durability,
              &ItemData::attackAdjust, &ItemData::defenseAdjust, &ItemData::attackPercent,
              &ItemData::defensePercent, &ItemData::stackCount, &ItemData::fitted,
              &ItemData::isGetNotificationBit, &ItemData::isPickupedBit, &ItemData::isJudgeBit,
              &ItemData::isCurseBit, &ItemData::isCoatingBit>()
      .Property<&ItemData::param, &ItemData::SetParam>("param")
      .Property<&ItemData::paramJson, &ItemData::SetParamJson>("paramJson")
      .Operations<&ItemData::SetParam>()
      .Property<&ItemData::IsJudge, &ItemData::SetIsJudge>("IsJudge")
      .Property<&ItemData::ExcelData>("ExcelData")
      .Property<&ItemData::IsGetNotification, &ItemData::SetIsGetNotification>("IsGetNotification")
      .Property<&ItemData::IsPickuped, &ItemData::SetIsPickuped>("IsPickuped")
      .Property<&ItemData::IsCurse, &ItemData::SetIsCurse>("IsCurse")
      .Property<&ItemData::IsCoating, &ItemData::SetIsCoating>("IsCoating")
      .Property<&ItemData::JudgedName>("JudgedName")
      .Property<&ItemData::IsUse>("IsUse")
      .Property<&ItemData::IsPickup>("IsPickup")
      .Property<&ItemData::IsPutOn>("IsPutOn")
      .Property<&ItemData::IsThrow>("IsThrow")
      .Property<&ItemData::IsInReadyItem>("IsInReadyItem")
      .Property<&ItemData::IsIntoReadyItem>("IsIntoReadyItem")
      .Property<&ItemData::PercentOfRelease>("PercentOfRelease")
      .Property<&ItemData::PercentOfStolen>("PercentOfStolen")
      .Operations<&ItemData::AddDurability, &ItemData::IsValue, &ItemData::SetBool,
                  &ItemData::Reset, &ItemData::Copy>();
}

}  // namespace RogueLib
