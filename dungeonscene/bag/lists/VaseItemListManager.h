#pragma once

#include <vector>

#include "engine/object/SceneObject.h"

namespace engine {
class Label;
}
class ItemButton;

// What a folder of the bag holds. A tap takes a thing out; a button puts more in.
class VaseItemListManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> itemButtonBase;
  engine::Ref<engine::Label> labelHeader;
  engine::Ref<engine::SceneObject> buttonPut, emptyNotice;
  engine::Ref<engine::Label> labelGuide;  // whether things can be taken out

  void SetVaseItem(int item_no);
  void TakeOut(int item_no);
  void OnPut();      // the bag then asks which item
  void OnClose() {}  // the dialog around it closes itself

  static void Register();

 private:
  engine::SceneObject& Window() const { return *engine::Ref(Owner().Parent()); }
  ItemButton& Cell(int index);

  std::vector<engine::Ref<ItemButton>> items;
  int vaseItemNo = -1;
};
