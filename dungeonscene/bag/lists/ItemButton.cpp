/*
 * Presents one thing that lies in a folder and passes a tap on it to the list above, which takes
 * it out. SetItem leaves the button enabled, so a list that forbids taking out has to call
 * SetDeactive after it.
 */
#include "dungeonscene/bag/lists/ItemButton.h"

#include "dungeonscene/bag/lists/VaseItemListManager.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

void ItemButton::SetItem(int button, int item_no, const std::string& item_name, int excel_id) {
  // A number of 0 or less hides the button.
  Owner().SetActive(item_no > 0);
  itemNo = item_no;
  buttonNo = button;
  itemName->SetText(item_name);
  // The list reuses its buttons, and this one may still be disabled from the folder shown before.
  SetActive();
  const auto kind = excel_id > 0 ? ExcelDataManager::Instance()->GetItemData(excel_id) : nullptr;
  if (kind) parts::ShowIcon(*mapchipSprite, kind->Mapchip);
}

void ItemButton::OnClick() {
  // A disabled button does nothing at all, not even play the sound.
  if (!parts::Part<engine::Button>(Owner()).IsEnabled()) return;
  SoundManager::PlaySE("button_on");
  if (auto* folder = Owner().GetInParents<VaseItemListManager>()) folder->TakeOut(itemNo);
}

void ItemButton::SetActive() { parts::Part<engine::Button>(Owner()).SetEnabled(true); }

void ItemButton::SetDeactive() { parts::Part<engine::Button>(Owner()).SetEnabled(false); }

void ItemButton::Register() {
  using C = ItemButton;
  engine::Registry::Class<C, engine::Component>("ItemButton")
      .Fields<&C::itemName, &C::mapchipSprite>()
      .Operations<&C::OnClick, &C::SetActive, &C::SetDeactive>();
}
