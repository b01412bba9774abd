// The lists of the bag: its rows, the contents of a folder, and what goes home with the hero.
#pragma once

#include <vector>

#include "dungeonscene/bag/lists/WarehouseButton.h"

class ItemMenuManager;
class WarehouseButtonManager;

// The rows of the bag, two to a line, and below them one for the item underfoot. What is touched on
// them goes to the menu.
class ItemListManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> _warehouseButtonsPrefab;  // a line
  engine::Ref<ItemMenuManager> itemMenu;

  // `button_no` is a row, from 0.
  void SetItem(int button_no, const WarehouseButton::Item& item);
  void ClearItem(int button_no) { Row(button_no).ClearItem(); }
  void SetChangeButton(int button_no) { Row(button_no).SetChangeButton(); }
  void UnsetChangeButton(int button_no) { Row(button_no).UnsetChangeButton(); }
  void SetFootItem(WarehouseButton::Item item);  // with its number on the floor
  void ClearFootItem();

  // Here it is a line, of which the left row is meant.
  void SetSelectedItemMark(int no, int button_no) { Row(button_no * 2).SetSelected(no); }
  void UnsetSelectedItemMark(int button_no) { Row(button_no * 2).UnsetSelected(); }
  void SetBring(int button_no) { Row(button_no * 2).SetBring(); }
  void UnsetBring(int button_no) { Row(button_no * 2).UnsetBring(); }

  void SelectItem(int item_no);
  void UseItem(int item_no);
  void ThrowItem(int item_no);
  void ChangeItem(int item_no);
  void PutItem(int item_no);
  void SortItem();

  void OnAwake() override;
  static void Register();

 private:
  WarehouseButtonManager* MakeLine(const std::string& name, engine::Vector3 place);
  WarehouseButton& Row(int button_no) const;

  std::vector<engine::Ref<WarehouseButtonManager>> _warehouseButtonManager;
  engine::Ref<WarehouseButtonManager> _footItemButtonManager;
};
