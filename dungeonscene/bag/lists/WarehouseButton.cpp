/*
 * Draws one row of the bag and passes its touches on. SetItem fills and shows the row, ClearItem
 * empties and hides it, and the other calls set single marks on it. Every touch goes through
 * Relay, which finds the list above the row and calls the matching action with the number of the
 * item. For that the row needs an item and the flag `isGame`, which SetItem does not set.
 */
#include "dungeonscene/bag/lists/WarehouseButton.h"

#include "dungeonscene/bag/lists/ItemListManager.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "services/widgets/Parts.h"

namespace {

// A layout may leave out the marks that its list does not use.
void ShowMark(engine::Widget* mark, bool shown) {
  if (mark) mark->Owner().SetActive(shown);
}

}  // namespace

void WarehouseButton::SetItem(const Item& item) {
  Owner().SetActive(true);
  isActive = true;
  button_no = item.no;
  parts::ShowIconOrBlank(spriteItem, item.mapchip);
  labelItemName->SetText(item.name);
  // A row is reused for other items, so the selection mark and the change button are taken away
  // here; whoever wants them has to set them after SetItem.
  UnsetSelected();
  ShowMark(spriteNew.Get(), item.is_new);
  ShowInsurance(item.insurance);
  UnsetChangeButton();
  // In put mode only the put button can appear, and `is_useable` then says whether the item may go
  // into the folder. `is_throwable` has no effect there.
  useButton->SetActive(!item.is_put_mode && item.is_useable);
  throwButton->SetActive(!item.is_put_mode && item.is_throwable);
  putButton->SetActive(item.is_put_mode && item.is_useable);
}

void WarehouseButton::ClearItem() {
  // Relay tests this flag, so an emptied row drops any action that still reaches it.
  isActive = false;
  ShowMark(labelInsurance.Get(), false);
  Owner().SetActive(false);
}

void WarehouseButton::ShowInsurance(int marks) {
  // With three sprites, 2 shows the first two, 0 hides them all, and 5 shows no more than the
  // three.
  for (int i = 0; i < std::ssize(spriteInsurance); ++i) spriteInsurance[i]->SetActive(i < marks);
}

void WarehouseButton::SetSelected(int mark_no) {
  if (!spriteMark) return;
  // 0 gives "select_mark1" and 98 gives "select_mark99"; from 99 on it is the check mark.
  spriteMark->SetSpriteName(mark_no > 98 ? "mark_check"
                                         : "select_mark" + std::to_string(mark_no + 1));
  ShowMark(spriteMark.Get(), true);
}

void WarehouseButton::UnsetSelected() { ShowMark(spriteMark.Get(), false); }

void WarehouseButton::SetBring() { ShowMark(labelBringOK.Get(), true); }

void WarehouseButton::UnsetBring() { ShowMark(labelBringOK.Get(), false); }

// The one guard for all touches: a row that stands outside an ItemListManager, is empty or belongs
// to no run does nothing.
void WarehouseButton::Relay(void (ItemListManager::*action)(int)) {
  ItemListManager* list = Owner().GetInParents<ItemListManager>();
  if (list && isActive && isGame) (list->*action)(button_no);
}

void WarehouseButton::OnClick() { Relay(&ItemListManager::SelectItem); }

void WarehouseButton::OnButtonUse() { Relay(&ItemListManager::UseItem); }

void WarehouseButton::OnButtonThrow() { Relay(&ItemListManager::ThrowItem); }

void WarehouseButton::OnButtonChange() { Relay(&ItemListManager::ChangeItem); }

void WarehouseButton::OnButtonPut() { Relay(&ItemListManager::PutItem); }

void WarehouseButton::Register() {
  using C = WarehouseButton;
  engine::Registry::Class<C, engine::Component>("WarehouseButton")
      .Fields<&C::spriteItem, &C::spriteMark, &C::spriteNew, &C::labelItemName, &C::labelInsurance,
              &C::labelBringOK, &C::spriteInsurance, &C::changeButton, &C::useButton,
              &C::throwButton, &C::putButton>()
      .Operations<&C::OnClick, &C::OnButtonUse, &C::OnButtonThrow, &C::OnButtonChange,
                  &C::OnButtonPut>();
}
