/*
 * Shows what one folder holds: a button for each thing, a header with how full it is, and a line
 * that says whether things can be taken out. SetVaseItem has to come first, since it finds the
 * header and the push button and keeps the folder's number for OnPut. A tapped button comes back
 * through TakeOut, which leaves the work to the menu of the bag.
 */
#include "dungeonscene/bag/lists/VaseItemListManager.h"

#include "dungeon/Run.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/bag/lists/ItemButton.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "masterdata/tables/dungeon/Item.h"
#include "services/widgets/Parts.h"

void VaseItemListManager::SetVaseItem(int item_no) {
  if (!labelHeader) labelHeader = &parts::Part<engine::Label>(Window(), "SpriteHeader/Label(Name)");
  if (!buttonPut) buttonPut = &parts::Child(Window(), "Button/Button(Push))");
  vaseItemNo = item_no;
  // The buttons are kept from one folder to the next, and the last one may have held more; SetItem
  // shows again those that are needed.
  for (const auto& cell : items) cell->Owner().SetActive(false);

  const auto& player = run::PlayerSide();
  const bool isBagFull = player.GetItemNum() >= RogueLib::PLAYER::CONST::MAX_BAGSIZE;
  bool keepsThings = false;
  int count = 0;
  // The folder itself is in this list too, as the entry without a parent. It has to come before
  // its contents, because `keepsThings` is set there and decides whether their buttons are
  // disabled.
  for (const auto& item : player.FindItemInBag(item_no)) {
    if (item->parentNo != 0) {
      ItemButton& cell = Cell(count);
      cell.SetItem(count, item->itemNo, ItemMenuManager::ShownName(*item), item->excelId);
      if (keepsThings || isBagFull) cell.SetDeactive();
      ++count;
      continue;
    }
    const auto kind = item->ExcelData();
    // A folder without master data counts as one that does not give its things back.
    keepsThings = !kind || !kind->IsTakeFromFolder();
    const int room = player.RemainFolderCount(item->itemNo);
    // For a folder, `stackCount` is its capacity: with 5 places and room for 2 more, the header
    // ends in "[3/5]".
    labelHeader->SetText(item->JudgedName() + "[" + std::to_string(item->stackCount - room) + "/" +
                         std::to_string(item->stackCount) + "]");
    buttonPut->SetActive(room > 0);
  }
  if (emptyNotice) emptyNotice->SetActive(count == 0);
  parts::Show(labelGuide, count > 0);
  if (!labelGuide) return;
  // The folder's own rule is named before the full bag, since making room in the bag would not
  // help there.
  labelGuide->SetPhrase(keepsThings ? "ここに入れたものは、手では取り出せません。"
                        : isBagFull ? "バッグがいっぱいで、取り出せません。"
                                    : "タップすると取り出せます。");
}

void VaseItemListManager::TakeOut(int item_no) {
  if (ItemMenuManager* menu = ItemMenuManager::Instance()) menu->TakeOutItem(item_no);
}

// Makes at most one new button per call, so the index may not go beyond the number of buttons.
// SetVaseItem keeps to this by counting up from 0.
ItemButton& VaseItemListManager::Cell(int index) {
  if (index == std::ssize(items)) {
    const auto place = parts::GridPlace(index, 2, {312, 100}) + engine::Vector3{-156, 200, 0};
    items.emplace_back(parts::Place(*itemButtonBase, Owner(), place).Get<ItemButton>());
  }
  return *items[index];
}

void VaseItemListManager::OnPut() {
  ItemMenuManager* menu = ItemMenuManager::Instance();
  if (!menu) return;
  menu->selectedFolderItemNo = vaseItemNo;
  menu->OpenItemMenu(false, true);
}

void VaseItemListManager::Register() {
  using C = VaseItemListManager;
  engine::Registry::Class<C, engine::Component>("VaseItemListManager")
      .Fields<&C::itemButtonBase, &C::labelHeader, &C::buttonPut, &C::emptyNotice, &C::labelGuide>()
      .Operations<&C::OnPut, &C::OnClose>();
}
