/*
 * Declares the button for one thing in a folder; it keeps the item's number, so that a tap can
 * tell the list what to take out.
 */
#pragma once

#include <string>

#include "engine/object/Component.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

// One of the items in a folder.
class ItemButton : public engine::Component {
 public:
  int itemNo = 0, buttonNo = 0;
  engine::Ref<engine::Label> itemName;
  engine::Ref<engine::Sprite> mapchipSprite;

  void SetItem(int button, int item_no, const std::string& item_name, int excel_id);
  void OnClick();
  void SetActive();
  void SetDeactive();

  static void Register();
};
