/*
 * Shows one stack item as an entry of the item box. SetStackItem only stores the item and marks
 * the entry; OnLateFrame draws it, so several changes in a frame cost one drawing.
 */
#include "dungeonscene/bag/box/ItemBoxItemManager.h"

#include <utility>

#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "services/widgets/Parts.h"

void ItemBoxItemManager::SetStackItem(StackItem item) {
  stackItem_ = std::move(item);
  SetDirty();
}

void ItemBoxItemManager::OnLateFrame() {
  if (!std::exchange(dirty, false) || !stackItem_) return;
  itemName->SetText(stackItem_->Name());
  itemNum->SetText("×" + std::to_string(stackItem_->Num));
  parts::ShowStackItem(*itemImage, stackItem_->StackItemId);

  const std::string& type = stackItem_->Type();
  // Types not named here are shown without a use button.
  useButton->Owner().SetActive(type == "gacha" || type == "consume" || type == "event" ||
                               (type == "soloduel" && inTower));
  // ItemBoxManager::OnUseClick finds the item by the number in this name.
  useButton->Owner().name = "UseButton:" + std::to_string(stackItem_->Id);
  Owner().name = "Item:" + std::to_string(stackItem_->Id);
}

void ItemBoxItemManager::Register() {
  using C = ItemBoxItemManager;
  engine::Registry::Class<C, engine::Component>("ItemBoxItemManager")
      .Fields<&C::itemName, &C::itemNum, &C::itemImage, &C::useButton, &C::inTower>();
}
