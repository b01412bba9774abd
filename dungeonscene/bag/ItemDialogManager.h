#pragma once

#include <string>

#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

// A kind of item with its picture, what it adds as a weapon or armour, and its price.
class ItemDialogManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> nameButton;
  engine::Ref<engine::Label> labelName, labelValue, labelPrice;
  engine::Ref<engine::Sprite> spriteItem;

  void SetItemDialog(const std::string& item_name, int excel_id, bool name_button);
  void CloseItemDialog() { Owner().SetActive(false); }

  static void Register();
};
