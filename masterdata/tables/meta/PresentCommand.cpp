/*
 * Turns a reward into a text or a picture. ToDescriptionString joins everything the tables know,
 * while GetDisplayInfo offers the same parts to a FirstReward and returns the one chosen. Both go
 * through emerald, gold, scale, stack items, vorns and armaments in that order, and skip ids that
 * have no row. Both also dereference the list entries without a check, so the lists must hold no
 * null pointers; OnDeserialized sees to that for rewards read from JSON.
 */
#include "masterdata/tables/meta/PresentCommand.h"

#include <algorithm>

#include "engine/system/Log.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/core/DefineRow.h"
#include "masterdata/tables/meta/FirstReward.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"

namespace Master {

template class RowOf<PresentCommand>;
// The nested row types are separate instantiations; the one for PresentCommand does not cover
// them.
template class RowOf<PresentCommand::Types::StackItem>;
template class RowOf<PresentCommand::Types::Vorn>;
template class RowOf<PresentCommand::Types::Armament>;

const std::shared_ptr<StackItemTemplate>& PresentCommand::Types::StackItem::Template() const {
  // At throws for an unknown id, so callers that cannot be sure of the item ask FindStackItem
  // first.
  return StackItemTemplate::Dict.At(Id);
}

std::string PresentCommand::Types::StackItem::Name() const {
  return pqMasterDataPatch::pqNameOrBase(*Template());
}

void PresentCommand::OnDeserialized() {
  std::erase(StackItemsList, nullptr);
  std::erase(CardsList, nullptr);
  std::erase(ArmsList, nullptr);
}

std::string PresentCommand::ToDescriptionString(bool newline) const {
  std::string description;
  const auto add = [&](const char* messageCode, StringManager::ArgumentList arguments) {
    // The separator goes before a part, and not before the first, so none is left at the end:
    // three parts get two separators.
    if (!description.empty()) description += newline ? "\n" : ", ";
    description += StringManager::T(messageCode, arguments);
  };
  if (Emerald > 0) add("System:PRESENT_EMERALD", {Emerald});
  if (Gold > 0) add("System:PRESENT_GOLD", {Gold});
  if (Scale > 0) add("System:PRESENT_SCALE", {Scale});
  for (const auto& item : StackItemsList) {
    // This check comes first because Name throws for an unknown item. It also writes the warning
    // to the log.
    if (!FindStackItem(item->Id)) continue;
    // A count below 1 is told as 1, so an entry with Num 0 still reads as one item.
    add("System:PRESENT_STACK_ITEM", {item->Name(), std::max(item->Num, 1)});
  }
  for (const auto& vorn : CardsList) {
    const auto row = VornTemplate::Dict.Find(vorn->CardId);
    if (!row) continue;
    const std::string name = FirstReward::NameWithGrade(*row);
    add("System:PRESENT_VORN", {name, std::max(vorn->Num, 1)});
  }
  for (const auto& armament : ArmsList) {
    const auto row = ArmamentTemplate::Dict.Find(armament->ArmId);
    if (row) add("System:PRESENT_ARMAMENT", {row->Name, std::max(armament->Num, 1)});
  }
  return description;
}

std::optional<PresentAction::DisplayInfo> PresentCommand::GetDisplayInfo() const {
  FirstReward first;
  first.OfferAmounts(Emerald, Gold, Scale);
  // Items after the chosen one return before their lookup, so an unknown id among them is not
  // logged here.
  for (const auto& item : StackItemsList) first.OfferStackItem(item->Id, item->Num);
  // Num is passed as it stands, without the minimum of 1 used in the description. It is also the
  // number beside the picture, where PresentAction passes 1.
  for (const auto& vorn : CardsList) first.OfferVorn(vorn->CardId, vorn->Num, vorn->Num);
  for (const auto& armament : ArmsList) {
    const auto row = ArmamentTemplate::Dict.Find(armament->ArmId);
    if (row) {
      first.OfferArmament(*row, pqMasterDataPatch::pqName(*row), armament->Num, armament->Num);
    }
  }
  return first.Shown();
}

std::shared_ptr<StackItemTemplate> PresentCommand::FindStackItem(int32_t id) {
  // FirstReward looks its stack items up here too, so unknown ones are logged in the same way.
  auto row = StackItemTemplate::Dict.Find(id);
  if (!row) engine::Log::Warning("A reward has the unknown stack item " + std::to_string(id));
  return row;
}

}  // namespace Master
