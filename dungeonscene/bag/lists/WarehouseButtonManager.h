#pragma once

#include <vector>

#include "dungeonscene/bag/lists/WarehouseButton.h"

// A line of the bag: two rows side by side. `no` is 0 for the left one.
class WarehouseButtonManager : public engine::Component {
 public:
  std::vector<engine::Ref<WarehouseButton>> warehouseButton;

  void SetGameItem(int no) { Side(no).isGame = true; }
  void SetItem(int no, const WarehouseButton::Item& item) { Side(no).SetItem(item); }
  void ClearItem(int no) { Side(no).ClearItem(); }
  void DisableItem(int no) { Side(no).Owner().SetActive(false); }
  void SetSelected(int no, int mark_no) { Side(no).SetSelected(mark_no); }
  void UnsetSelected(int no) { Side(no).UnsetSelected(); }
  void SetBring(int no) { Side(no).SetBring(); }
  void UnsetBring(int no) { Side(no).UnsetBring(); }
  void SetChangeButton(int no) { Side(no).SetChangeButton(); }
  void UnsetChangeButton(int no) { Side(no).UnsetChangeButton(); }

  static void Register();

 private:
  WarehouseButton& Side(int no) const;  // throws for one that it lacks
};
