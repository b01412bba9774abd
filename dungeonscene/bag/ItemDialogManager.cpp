/*
 * Fills a small window with the name, strength, price and picture of one kind of item.
 * SetItemDialog makes the window visible, writes the name it is given and takes the rest from the
 * row of the master data; CloseItemDialog hides the window again.
 */
#include "dungeonscene/bag/ItemDialogManager.h"

#include "engine/object/Registry.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/widgets/Parts.h"

void ItemDialogManager::SetItemDialog(const std::string& item_name, int excel_id,
                                      bool name_button) {
  Owner().SetActive(true);
  if (nameButton) nameButton->SetActive(name_button);
  labelName->SetText(item_name);
  // Ids of 0 or less are not looked up, and without a row the method ends after the name.
  const auto kind = excel_id > 0 ? ExcelDataManager::Instance()->GetItemData(excel_id) : nullptr;
  if (!kind) return;

  const auto line = [](const char* code, int number) {
    return StringManager::T(code) + " " + std::to_string(number);
  };
  // Kinds that are neither weapon nor armour get an empty text, which clears the value of the item
  // shown before.
  labelValue->SetText(kind->Type == "WEAPON"  ? line("System:ARMAMENT_ATTACK", kind->AttackAdjust)
                      : kind->Type == "ARMOR" ? line("System:ARMAMENT_DEFENSE", kind->DefenseAdjust)
                                              : "");
  labelPrice->SetText(line("System:ARMAMENT_PRICE", kind->Price) + "G");
  parts::ShowFullIcon(*spriteItem, kind->Mapchip);
}

void ItemDialogManager::Register() {
  using C = ItemDialogManager;
  engine::Registry::Class<C, engine::Component>("ItemDialogManager")
      .Fields<&C::nameButton, &C::labelName, &C::labelValue, &C::labelPrice, &C::spriteItem>()
      .Operations<&C::SetItemDialog, &C::CloseItemDialog>();
}
