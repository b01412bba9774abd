/*
 * Draws the bag during a run and turns taps on its buttons into commands for the engine. Drawing
 * goes through OpenItemMenu, which shows the menu, refreshes the party and then fills the item
 * rows only if panelItem is active, so the page has to be chosen with ShowPage beforehand. The
 * handlers share selectedItemNo, where a number above kFloorItem means the item underfoot, and
 * most of them close the menu after their command. ShowInRun swaps the menu with the run's
 * controls, and OnDisable clears what an opening has set up.
 */
#include "dungeonscene/bag/ItemMenuManager.h"

#include <algorithm>

#include "dungeon/Run.h"
#include "dungeonscene/bag/lists/ItemListManager.h"
#include "dungeonscene/bag/lists/VaseItemListManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/hud/Parts.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/dungeon/Item.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

RogueLib::RogueEngine& Rogue() { return run::Engine(); }

void Click() { SoundManager::PlaySE("button_on"); }

// None for what is in a folder, and for the item underfoot.
const RogueLib::PLAYER::BAG* TopItem(int itemNo) {
  const RogueLib::PLAYER::BAG* item = Rogue().playerManager->BagSlot(itemNo);
  // Entries without a row in the master data are left out too, so callers may use ExcelData() of
  // the result unchecked.
  return item && item->parentNo == 0 && item->ExcelData() ? item : nullptr;
}

// Staffs and folders have uses of their own.
bool HasUse(const RogueLib::ItemData& item) {
  // Reads ExcelData() unchecked, so it must be given an item that has a row, such as a result of
  // TopItem.
  return item.IsUse() || item.ExcelData()->IsSwing || Hud::IsOfType(item, "folder");
}

// That of a vorn, which ends the run for whoever takes it.
bool HasCardUnderfoot() {
  const auto item = Hud::ItemUnderfoot();
  return item && Hud::IsOfType(*item, "vorn");
}

// Place and alpha change together over the same time. ShowPage and SlideRoutine pass 0 seconds to
// set a page's starting state.
void MovePage(engine::SceneObject& page, float seconds, engine::Vector3 place, float alpha) {
  engine::Tween::Begin<engine::PositionTween>(page, seconds, place);
  engine::Tween::Begin<engine::AlphaTween>(page, seconds, alpha);
}

}  // namespace

// The page comes first, because OpenItemMenu draws the rows only if it finds panelItem active.
void ItemMenuManager::OpenItemMenuItem(bool time_scale_zero) {
  ShowPage(*panelItem, *panelVorn);
  OpenItemMenu(time_scale_zero, false);
}

void ItemMenuManager::OpenItemMenuVorn() {
  ShowPage(*panelVorn, *panelItem);
  OpenItemMenu(false, false);
}

// A dialog that is already active is not opened a second time, but a vorn's details are closed in
// either case.
void ItemMenuManager::OpenMenuDialog() {
  CloseItemDialog();
  if (!dialogMenu->IsActive()) parts::Part<GeneralDialogManager>(*dialogMenu).OnOpen();
}

// The mark is set last, once the dialog is open: OnFrame hides the bag as soon as it sees the mark
// without an active dialog.
void ItemMenuManager::OpenForMenuDialog() {
  OpenItemMenuItem();
  OpenMenuDialog();
  isOnlyBehindDialog_ = true;
}

void ItemMenuManager::OpenItemMenu(bool /*time_scale_zero*/, bool is_put_mode) {
  Click();
  // Sorting and changing pages come through here with the menu already open. Pushing only while it
  // is still hidden pairs one Push with the one Pop in OnDisable, so this test has to stay ahead
  // of ShowInRun.
  if (!Owner().IsActive()) AndroidBackKeyManager::Push(Owner(), "CloseItemMenu");
  ShowInRun(true);
  // Done before the test of the page, so the party is up to date even when the items are in front
  // and the player changes over without a redraw.
  updateVornData();
  parts::Show(footerButtonMenu, panelItem->IsActive());
  if (!panelItem->IsActive()) return;

  const int rows = DrawBag(is_put_mode);
  DrawUnderfoot(is_put_mode);
  parts::Show(selectionButtons, false);
  // The first case that fits wins: with an empty bag and a card underfoot, the hint about going
  // home is shown and not the one about the empty bag.
  itemGuideLabel->SetPhrase(is_put_mode ? "どれを入れますか？"
                            : HasCardUnderfoot() ? "足もとのカードを手に取ると、家へ帰れます。"
                            : rows > 0 ? "道具の絵をタップすると、説明が読めます。"
                                       : "バッグは空です。落ちている道具の上を歩くと拾えます。");
}

// The details and the dialogs inside the menu are closed before the menu itself is hidden, so that
// none of them is still open when it is shown again.
void ItemMenuManager::CloseItemMenu() {
  Click();
  CloseItemDialog();
  GeneralDialogManager::CloseAllIn(Owner());
  ShowInRun(false);
}

void ItemMenuManager::OnFrame() {
  // Hides the menu without the click of CloseItemMenu, as no button of the bag was pressed.
  if (isOnlyBehindDialog_ && !dialogMenu->IsActive()) ShowInRun(false);
}

// OnFrame hides the menu without CloseItemMenu, so the mark and the back key's entry are cleared
// here, where both ways out meet.
void ItemMenuManager::OnDisable() {
  isOnlyBehindDialog_ = false;
  AndroidBackKeyManager::Pop(Owner());
}

// The menu takes the place of the run's controls.
void ItemMenuManager::ShowInRun(bool shown) {
  Owner().SetActive(shown);
  parts::Show(footerButtonInItem, shown);
  parts::Show(footerButtonInGame, !shown);
  parts::Show(uiController, !shown);
  // Without a game manager the menu still opens and closes; only the log and auto buttons are left
  // alone.
  if (!_gameManager) return;
  parts::Show(_gameManager->buttonLogView, !shown);
  if (_gameManager->buttonAuto) _gameManager->buttonAuto->Owner().SetActive(!shown);
}

int ItemMenuManager::GetItemCount() const { return Rogue().playerManager->GetItemNum(); }

// A staff with 3 charges gets "[3]" after its name. With none left the name has no number and
// stands in red between two colour codes, the second of which sets white for whatever text
// follows. Other items, and those without a row, show the plain name.
std::string ItemMenuManager::ShownName(const RogueLib::ItemData& item) {
  const auto row = item.ExcelData();
  if (!row || !row->IsSwing) return item.JudgedName();
  if (item.durability < 1) return "[FF0000]" + item.JudgedName() + "[FFFFFF]";
  return item.JudgedName() + "[" + std::to_string(item.durability) + "]";
}

// Fills the rows from the engine's bag and returns how many are in use, which OpenItemMenu needs
// for its guide text.
int ItemMenuManager::DrawBag(bool isPutMode) {
  const auto& player = *Rogue().playerManager;
  auto items = player.FindItemInBagAll();
  // Entries without a row go first, since the loop below uses each item's kind unchecked.
  std::erase_if(items, [](const auto& item) { return !item->ExcelData(); });
  // Being stable, the sort keeps items of equal sortValue in the order in which the bag gave them.
  std::ranges::stable_sort(items, {}, [](const auto& item) { return item->sortValue; });

  // Never more rows than the list has: with maxBagSize at 8, ten items would still give 8.
  const int rows = std::min<int>(std::ssize(items), maxBagSize);
  const auto underfoot = Hud::ItemUnderfoot();
  // There is nothing to exchange with if the floor is empty, and neither an "ex_stack_item" nor a
  // choice of what to put in a folder allows it.
  const bool isExchange = !isPutMode && underfoot && !Hud::IsOfType(*underfoot, "ex_stack_item");
  // All rows are cleared, not just the ones about to be filled: after going from 6 items to 5, the
  // sixth row would otherwise keep its old item.
  for (int row = 0; row < maxBagSize; ++row) itemListManager->ClearItem(row);
  for (int row = 0; row < rows; ++row) {
    const RogueLib::PLAYER::BAG& item = *items[row];
    const auto kind = item.ExcelData();
    std::string name = ShownName(item);
    if (kind->IsFolder()) name += "[" + std::to_string(player.RemainFolderCount(item.itemNo)) + "]";
    // While items are being put into a folder, folders themselves are not useable, so none can be
    // chosen to go into another.
    itemListManager->SetItem(row, {.no = item.itemNo,
                                   .name = name,
                                   .mapchip = kind->Mapchip,
                                   .is_put_mode = isPutMode,
                                   .is_useable = !(isPutMode && kind->IsFolder()),
                                   .is_throwable = player.CanThrow(item.itemNo)});
    // The change button needs both sides: an item underfoot that may be exchanged and one in this
    // row that may be put down.
    if (isExchange && player.CanPutDown(item.itemNo)) itemListManager->SetChangeButton(row);
  }
  return rows;
}

void ItemMenuManager::DrawUnderfoot(bool isPutMode) {
  itemListManager->ClearFootItem();
  const auto item = Hud::ItemUnderfoot();
  // An item without a row in the master data counts as nothing underfoot, which also keeps the use
  // of its Mapchip below valid.
  const bool hasItem = item && item->ExcelData();
  parts::Show(nothingUnderfoot, !hasItem);
  if (!hasItem) return;
  const bool isFolder = Hud::IsOfType(*item, "folder");
  const bool isForHome = Hud::IsOfType(*item, "ex_stack_item");
  const bool isCounted = Hud::IsOfType(*item, "arrow") || Hud::IsOfType(*item, "money");
  // With 8 of 8 places taken, a card underfoot is not offered for use. What remains is the change
  // button of the rows, which DrawBag sets without regard to the count.
  const bool isOnlySwapped = !isPutMode && HasCardUnderfoot() && GetItemCount() >= maxBagSize;
  itemListManager->SetFootItem(
      {.no = item->itemNo,
       .name = ShownName(*item),
       .mapchip = item->ExcelData()->Mapchip,
       .is_put_mode = isPutMode,
       .is_useable = !isFolder && !isForHome && !(isPutMode && isCounted) && !isOnlySwapped,
       .is_throwable = !isFolder});
}

// Buttons that act on the current selection pass a negative number, which leaves selectedItemNo as
// it was.
void ItemMenuManager::Select(int select_item_no) {
  if (select_item_no >= 0) selectedItemNo = select_item_no;
  Click();
}

// Sends the command that fits the item: picking up a card, using what is on the floor, opening a
// folder, swinging a staff or plain use. If TopItem finds nothing for a number of the bag, no
// command is sent and the menu just closes.
void ItemMenuManager::UseItem(int select_item_no) {
  Select(select_item_no);
  const auto* item = TopItem(selectedItemNo);
  // Looked up only for floor numbers such as 101; for an item of the bag this stays null, and the
  // tests below then go by item.
  const auto underfoot = selectedItemNo > kFloorItem ? Hud::ItemUnderfoot() : nullptr;
  // Cards come before the test of IsUse, because they are picked up by a command of their own.
  if (underfoot && HasCardUnderfoot()) {
    Rogue().playerManager->setVornPickUp();
    return CloseItemMenu();
  }
  // What works by being carried, or by being thrown, tells so instead.
  if (underfoot ? !underfoot->IsUse() : item && !HasUse(*item)) return SelectItemNo(selectedItemNo);
  if (selectedItemNo > kFloorItem) {
    Rogue().FloorItemUse();
  } else if (item && Hud::IsOfType(*item, "folder")) {
    // The list is told which folder it shows before its dialog opens. Returning here skips
    // CloseItemMenu, so the bag stays open behind the dialog.
    vaseItemListManager->SetVaseItem(selectedItemNo);
    return engine::Ref(vaseItemListManager->Owner().GetInParents<GeneralDialogManager>())->OnOpen();
  } else if (item && item->ExcelData()->IsSwing) {
    Rogue().ItemSwing(selectedItemNo);
  } else if (item) {
    Rogue().ItemUse(selectedItemNo);
  }
  CloseItemMenu();
}

void ItemMenuManager::ThrowItem(int select_item_no) {
  Select(select_item_no);
  // Number 3 is thrown from the bag; 101 is thrown from the floor, where the engine needs no
  // number.
  selectedItemNo > kFloorItem ? Rogue().FloorItemThrow() : Rogue().ItemThrow(selectedItemNo);
  CloseItemMenu();
}

void ItemMenuManager::ChangeItem(int select_item_no) {
  Select(select_item_no);
  Rogue().FloorItemPickupAndPutDownBagItem(selectedItemNo);
  CloseItemMenu();
}

// selectedFolderItemNo must name the folder before this is called; it starts at -1 and is not set
// by the methods here.
void ItemMenuManager::PutItem(int select_item_no) {
  Select(select_item_no);
  selectedItemNo > kFloorItem ? Rogue().FloorItemPlayerFolderItem(selectedFolderItemNo)
                              : Rogue().ItemPlayerFolderItem(selectedItemNo, selectedFolderItemNo);
  CloseItemMenu();
}

void ItemMenuManager::TakeOutItem(int select_item_no) {
  // Number 0 as the target means the bag itself, just as a parentNo of 0 does in TopItem, so the
  // command that fills a folder also empties it.
  constexpr int kTopOfBag = 0;
  Select(select_item_no);
  Rogue().ItemPlayerFolderItem(selectedItemNo, kTopOfBag);
  CloseItemMenu();
}

void ItemMenuManager::ShotItem() {
  Click();
  // What lies in a folder or on the floor is not shot; the menu closes all the same.
  if (TopItem(selectedItemNo)) Rogue().ItemShot(selectedItemNo);
  CloseItemMenu();
}

// Makes no test of its own: SelectItem shows itemDropButton only while CanPutDown allows it.
void ItemMenuManager::DropItem() {
  Click();
  Rogue().ItemDrop(selectedItemNo);
  CloseItemMenu();
}

void ItemMenuManager::SelectItem(int /*button_no*/, int item_no) {
  Click();
  selectedItemNo = item_no;
  const auto* item = TopItem(item_no);
  // For an item underfoot or in a folder TopItem gives none, so the buttons are hidden and their
  // labels need no update.
  parts::Show(selectionButtons, item != nullptr);
  if (!item) return;
  const auto kind = item->ExcelData();
  itemUseLabel->SetText(
      StringManager::T(kind->IsSwing ? "System:ITEM_BUTTON_USE_WAND" : "System:ITEM_BUTTON_USE"));
  parts::Show(itemShotButton, kind->FittingType == "arrow");
  parts::Show(itemDropButton, Rogue().playerManager->CanPutDown(item_no));
  // DropItem sends the same command in both cases; only the word on the button tells whether
  // something will be picked up in return.
  parts::Part<engine::Label>(*itemDropButton, "Label")
      .SetPhrase(Hud::ItemUnderfoot() ? "交換" : "置く");
}

// Selects as SelectItem does and also explains the item: one underfoot through the guide label,
// one of the bag through the fairy, for whom the guide label is emptied.
void ItemMenuManager::SelectItemNo(int item_no) {
  SelectItem(0, item_no);
  const auto underfoot = item_no > kFloorItem ? Hud::ItemUnderfoot() : nullptr;
  itemGuideLabel->SetText(underfoot && underfoot->ExcelData() ? underfoot->ExcelData()->Description
                                                              : "");
  if (const auto* item = TopItem(item_no)) {
    parts::Part<engine::Label>(*selectionButtons, "Label(Name)").SetText(ShownName(*item));
  }
  OpenFairyDialog();
}

void ItemMenuManager::OpenFairyDialog() {
  const auto page = Rogue().GetInventory(selectedPageNo, 10, false);
  const auto* item = TopItem(selectedItemNo);
  FairyDialogManager* fairy = _gameManager ? _gameManager->fairyDialog.Get() : nullptr;
  if (!fairy || !item) return;
  // The fairy keeps silent about an item that is not on the selected page of the inventory.
  if (std::ranges::count(page, selectedItemNo, &RogueLib::STRUCT::INVENTORY::itemNo) == 0) return;
  fairy->Say({item->ExcelData()->Description});
}

// Only enables the close and sort buttons again; the fairy's own window is not touched.
void ItemMenuManager::CloseFairyDialog() {
  for (const ObjectRef& button : {itemCloseButton, itemSortButton}) {
    parts::Part<engine::Button>(*button).SetEnabled(true);
  }
}

void ItemMenuManager::SortItemMenu() {
  Click();
  Rogue().SortInventory();
  // The rows are taken anew from the engine, as they still show the order before sorting. This
  // also ends put mode.
  OpenItemMenu(false, false);
}

void ItemMenuManager::OpenPage(int pageNo) {
  selectedPageNo = pageNo;
  OpenItemMenu(false, false);
}

void ItemMenuManager::ChangeItemMenuItem() {
  Click();
  ShowPage(*panelItem, *panelVorn);
}

void ItemMenuManager::ChangeItemMenuVorn() {
  Click();
  ShowPage(*panelVorn, *panelItem);
}

// Place and alpha are reset because SlideRoutine leaves a page above the screen's middle and
// transparent; without this it would come back unseen.
void ItemMenuManager::ShowPage(engine::SceneObject& page, engine::SceneObject& other) {
  other.SetActive(false);
  page.SetActive(true);
  MovePage(page, 0, {}, 1);
}

// A tap during a running slide is ignored, so two routines never move the pages at once.
void ItemMenuManager::Slide(ObjectRef leaving, ObjectRef coming) {
  if (!sliding_.IsRunning()) sliding_ = StartRoutine(SlideRoutine(leaving, coming));
}

// The old page rises and fades for 0.2 seconds, then the new one comes down from the same height
// in another 0.2.
engine::Routine ItemMenuManager::SlideRoutine(ObjectRef leaving, ObjectRef coming) {
  constexpr engine::Vector3 kAbove{0, 640, 0};
  constexpr float kSeconds = 0.2f;
  MovePage(*leaving, kSeconds, kAbove, 0);
  co_await engine::Seconds(kSeconds);
  // The new page has to be active before OpenItemMenu, which draws by the active page. ShowPage
  // puts it at its final place, hence the jump back up before it slides in.
  ShowPage(*coming, *leaving);
  OpenItemMenu(false, false);
  MovePage(*coming, 0, kAbove, 0);
  MovePage(*coming, kSeconds, {}, 1);
}

// Covers the party page as well, whose methods are in ItemMenuVornPage.cpp but belong to this
// class.
void ItemMenuManager::Register() {
  using C = ItemMenuManager;
  engine::Registry::Class<C, engine::Component>("ItemMenuManager")
      .ForScripts()
      .Fields<&C::selectedItemNo, &C::selectedPageNo, &C::selectedFolderItemNo, &C::itemCloseButton,
              &C::itemSortButton, &C::itemShotButton, &C::itemDropButton, &C::uiController,
              &C::itemUseLabel, &C::itemGuideLabel, &C::selectionButtons, &C::nothingUnderfoot,
              &C::_gameManager, &C::panelItem, &C::panelVorn, &C::itemListManager,
              &C::vaseItemListManager, &C::footerButtonInGame, &C::footerButtonInItem,
              &C::footerButtonMenu, &C::dialogMenu, &C::spriteMonster, &C::spriteVorn,
              &C::vornObject, &C::gaugeObject, &C::armPanel, &C::armIcons, &C::labelArmamentSetNo,
              &C::labelElementalDamage>()
      .Operations<&C::OpenItemMenuItem, &C::OpenItemMenuVorn, &C::OpenMenuDialog, &C::OpenItemMenu,
                  &C::CloseItemMenu, &C::GetItemCount, &C::GetItemMaxCount, &C::UseItem,
                  &C::ThrowItem, &C::ChangeItem, &C::PutItem, &C::ShotItem, &C::DropItem,
                  &C::SelectItem, &C::SelectItemNo, &C::OpenFairyDialog, &C::CloseFairyDialog,
                  &C::SortItemMenu, &C::OpenItemMenuPage1, &C::OpenItemMenuPage2,
                  &C::ChangeItemMenuItem, &C::ChangeItemMenuVorn, &C::SwitchItemMode,
                  &C::SwitchVornMode, &C::OpenVornStatus, &C::CloseItemDialog>();
}
