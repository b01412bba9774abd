#pragma once

#include <memory>

#include "account/UserRecords.h"
#include "engine/object/Component.h"

namespace engine {
class Button;
class Label;
class Sprite;
}  // namespace engine

// An entry of the item box. It and its button are named after the item: "Item:12", "UseButton:12".
class ItemBoxItemManager : public engine::Component {
 public:
  using StackItem = std::shared_ptr<UserRecords::StackItem>;

  engine::Ref<engine::Label> itemName, itemNum;
  engine::Ref<engine::Sprite> itemImage;
  engine::Ref<engine::Button> useButton;
  bool inTower = false;  // only there can the tower's items be used

  const StackItem& stackItem() const { return stackItem_; }
  void SetStackItem(StackItem item);  // shows at the end of the frame
  void SetDirty() { dirty = true; }

  void OnLateFrame() override;
  static void Register();

 private:
  StackItem stackItem_;
  bool dirty = true;
};
