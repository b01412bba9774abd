// The lists of the bag: its rows, the contents of a folder, and what goes home with the hero.
#pragma once

#include <vector>

#include "dungeonscene/bag/lists/WarehouseButtonManager.h"

class ItemMenuManager;

// The rows of the bag, two to a line, and below them one for the item underfoot. What is touched on
// them goes to the menu.
class ItemListManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> _warehouseButtonsPrefab;  // a line
  engine::Ref<ItemMenuManager> itemMenu;

  // `button_no` is a row, from 0.
  void SetItem(int button_no, const WarehouseButton::Item& item);
  void ClearItem(int button_no) { Line(button_no / 2).ClearItem(button_no % 2); }
  void SetChangeButton(int button_no) { Line(button_no / 2).SetChangeButton(button_no % 2); }
  void UnsetChangeButton(int button_no) { Line(button_no / 2).UnsetChangeButton(button_no % 2); }
  void SetFootItem(WarehouseButton::Item item);  // with its number on the floor
  void ClearFootItem();

  // Here it is a line, of which the left row is meant.
  void SetSelectedItemMark(int no, int button_no) { Line(button_no).SetSelected(0, no); }
  void UnsetSelectedItemMark(int button_no) { Line(button_no).UnsetSelected(0); }
  void SetBring(int button_no) { Line(button_no).SetBring(0); }
  void UnsetBring(int button_no) { Line(button_no).UnsetBring(0); }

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
  WarehouseButtonManager& Line(int index) const { return *_warehouseButtonManager.at(index); }

  std::vector<engine::Ref<WarehouseButtonManager>> _warehouseButtonManager;
  engine::Ref<WarehouseButtonManager> _footItemButtonManager;
};
