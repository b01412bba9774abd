// The bag of a run, on two pages: the items, with what lies underfoot, and the party. Each of an
// item's buttons leaves one command with the engine and closes the menu; the menu itself never
// changes the bag.
//
// An item is named by its number in the bag, or by that on the floor plus kFloorItem.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/frame/Routine.h"
#include "foundation/scene/Singletons.h"

namespace engine {
class Button;
class Label;
class ProgressBar;
class Sprite;
}  // namespace engine
namespace RogueLib {
class ItemData;
}
class GameManager;
class ItemListManager;
class VaseItemListManager;

class ItemMenuManager : public ScnSingleton<ItemMenuManager> {
 public:
  using ObjectRef = engine::Ref<engine::SceneObject>;
  static constexpr int kFloorItem = 100;

  int selectedItemNo = 0;
  int selectedPageNo = 0;
  int selectedFolderItemNo = -1;  // into which items are put
  int maxBagSize = 8;

  ObjectRef itemCloseButton, itemSortButton, itemShotButton, itemDropButton;
  ObjectRef uiController;
  engine::Ref<engine::Label> itemUseLabel;
  engine::Ref<engine::Label> itemGuideLabel;  // what to do here
  ObjectRef selectionButtons;                 // in its place while an item of the bag is selected
  ObjectRef nothingUnderfoot;
  engine::Ref<GameManager> _gameManager;
  ObjectRef panelItem, panelVorn;
  engine::Ref<ItemListManager> itemListManager;
  engine::Ref<VaseItemListManager> vaseItemListManager;
  ObjectRef footerButtonInGame, footerButtonInItem, footerButtonMenu;
  ObjectRef dialogMenu;

  // --- opening and closing ---
  void OpenItemMenuItem(bool time_scale_zero = false);
  void OpenItemMenuVorn();
  void OpenMenuDialog();
  void OpenForMenuDialog();                                   // the bag then closes with the dialog
  void OpenItemMenu(bool time_scale_zero, bool is_put_mode);  // draws it
  void CloseItemMenu();
  int GetItemCount() const;  // without what is in folders
  int GetItemMaxCount() const { return maxBagSize; }
  // With the charges of a staff.
  static std::string ShownName(const RogueLib::ItemData& item);

  // --- the buttons of an item; a negative number means the selected one ---
  void UseItem(int select_item_no);
  void ThrowItem(int select_item_no);
  void ChangeItem(int select_item_no);  // for the one underfoot
  void PutItem(int select_item_no);     // into the selected folder
  void TakeOutItem(int select_item_no);
  void ShotItem();
  void DropItem();
  void SelectItem(int button_no, int item_no);
  void SelectItemNo(int item_no);
  void OpenFairyDialog();  // tells what the selected item is
  void CloseFairyDialog();

  // --- pages ---
  void SortItemMenu();
  void OpenItemMenuPage1() { OpenPage(0); }
  void OpenItemMenuPage2() { OpenPage(1); }
  void ChangeItemMenuItem();  // these two do not draw the page anew
  void ChangeItemMenuVorn();
  void SwitchItemMode() { Slide(panelVorn, panelItem); }
  void SwitchVornMode() { Slide(panelItem, panelVorn); }

  // --- the party (ItemMenuVornPage.cpp) ---
  int useVornNo = 0;  // the slot, from 1, whose details were asked for last
  std::array<int, 3> vornCardID{}, vornCost{};
  std::array<std::string, 3> vornProperty;
  std::vector<engine::Ref<engine::Sprite>> spriteMonster, spriteVorn;
  std::vector<ObjectRef> vornObject;
  std::vector<engine::Ref<engine::ProgressBar>> gaugeObject;
  ObjectRef armPanel;
  std::vector<ObjectRef> armIcons;
  engine::Ref<engine::Label> labelArmamentSetNo;
  std::vector<engine::Ref<engine::Label>> labelElementalDamage;

  void updateVornData();
  int getEnemyNoEquip(int vorn_no);
  static std::string getVornKindName(std::string_view property);
  void OpenVornStatus();
  void CloseItemDialog();  // the details

  void OnFrame() override;
  void OnDisable() override;
  static void Register();

 private:
  void Select(int select_item_no);
  void OpenPage(int pageNo);
  void ShowInRun(bool shown);
  int DrawBag(bool isPutMode);
  void DrawUnderfoot(bool isPutMode);
  void DrawVorn(size_t index);
  void DrawArmaments();
  static void ShowPage(engine::SceneObject& page, engine::SceneObject& other);
  void Slide(ObjectRef leaving, ObjectRef coming);
  engine::Routine SlideRoutine(ObjectRef leaving, ObjectRef coming);

  bool isOnlyBehindDialog_ = false;
  engine::RoutineHandle sliding_;
  ObjectRef detail_;  // the window with a vorn's details, while it is open
};
