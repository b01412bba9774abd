/*
 * Builds the lines of the bag at waking and turns row numbers into places on them: row n is side n
 * % 2 of line n / 2. Contents come in through SetItem and SetFootItem, which need the lines that
 * OnAwake makes. Touches come back from the rows with the number of an item and go on to the menu,
 * if there is one.
 */
#include "dungeonscene/bag/lists/ItemListManager.h"

#include "dungeonscene/bag/ItemMenuManager.h"
#include "engine/object/Registry.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

void ItemListManager::OnAwake() {
  // Eight lines hold the rows 0 to 15; for row 16 the bounds check in Line throws.
  constexpr int kLines = 8;
  for (int i = 0; i < kLines; ++i) {
    _warehouseButtonManager.emplace_back(
        MakeLine("ItemButtonLine" + std::to_string(i), {0, -120.0f * i, 0}));
  }
  _footItemButtonManager = MakeLine("FootItemButtonLine", {160, -480, 0});
}

WarehouseButtonManager* ItemListManager::MakeLine(const std::string& name, engine::Vector3 place) {
  engine::SceneObject& object = parts::Place(*_warehouseButtonsPrefab, Owner(), place);
  object.name = name;
  auto& line = parts::Part<WarehouseButtonManager>(object);
  // A new row counts as holding an item, so both sides are cleared until SetItem fills them.
  line.ClearItem(0);
  line.ClearItem(1);
  return &line;
}

void ItemListManager::SetItem(int button_no, const WarehouseButton::Item& item) {
  Line(button_no / 2).SetGameItem(button_no % 2);
  Line(button_no / 2).SetItem(button_no % 2, item);
}

void ItemListManager::SetFootItem(WarehouseButton::Item item) {
  // The row reports this shifted number when it is touched, which tells the floor item from those
  // in the bag. The item is a copy, so the caller's keeps its own number.
  item.no += ItemMenuManager::kFloorItem;
  _footItemButtonManager->SetGameItem(0);
  _footItemButtonManager->SetItem(0, item);
}

void ItemListManager::ClearFootItem() { _footItemButtonManager->ClearItem(0); }

void ItemListManager::SelectItem(int item_no) {
  if (itemMenu) itemMenu->SelectItemNo(item_no);
}

void ItemListManager::UseItem(int item_no) {
  if (itemMenu) itemMenu->UseItem(item_no);
}

void ItemListManager::ThrowItem(int item_no) {
  if (itemMenu) itemMenu->ThrowItem(item_no);
}

void ItemListManager::ChangeItem(int item_no) {
  if (itemMenu) itemMenu->ChangeItem(item_no);
}

void ItemListManager::PutItem(int item_no) {
  if (itemMenu) itemMenu->PutItem(item_no);
}

void ItemListManager::SortItem() { SoundManager::PlaySE("button_on"); }

void ItemListManager::Register() {
  using C = ItemListManager;
  engine::Registry::Class<C, engine::Component>("ItemListManager")
      .Fields<&C::_warehouseButtonsPrefab, &C::itemMenu>()
      .Operations<&C::SortItem>();
}
