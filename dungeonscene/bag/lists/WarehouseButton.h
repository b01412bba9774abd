#pragma once

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine
class ItemListManager;

// A row of the bag: one item, with a button for each thing that can be done with it.
class WarehouseButton : public engine::Component {
 public:
  struct Item {
    int no = 0;
    std::string name, mapchip;
    int insurance = 0;  // how many marks of it are shown
    bool is_new = false;
    bool is_put_mode = false;  // it only offers to go into a folder
    bool is_useable = true;
    bool is_throwable = true;
  };

  engine::Ref<engine::Sprite> spriteItem, spriteMark, spriteNew;
  engine::Ref<engine::Label> labelItemName, labelInsurance, labelBringOK;
  std::vector<engine::Ref<engine::SceneObject>> spriteInsurance;
  engine::Ref<engine::SceneObject> changeButton, useButton, throwButton, putButton;
  int button_no = 0;     // the number of its item
  bool isActive = true;  // it has one
  bool isGame = false;   // it belongs to a run; no other takes touches

  void SetItem(const Item& item);
  void ClearItem();
  void SetSelected(int mark_no);  // from 0; a check mark beyond the numbered ones
  void UnsetSelected();
  void SetBring();
  void UnsetBring();
  void SetChangeButton() { changeButton->SetActive(true); }
  void UnsetChangeButton() { changeButton->SetActive(false); }

  void OnClick();
  void OnButtonUse();
  void OnButtonThrow();
  void OnButtonChange();
  void OnButtonPut();

  static void Register();

 private:
  void Relay(void (ItemListManager::*action)(int));
  void ShowInsurance(int marks);
};
