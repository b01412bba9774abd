#pragma once

// The frame "ArmamentList": the player's armaments as a grid of icons. Its address says what for:
//
//   mode=view            a tap opens the details
//   mode=select          one for a slot of an equip set, or none; the list then closes
//   mode=sell            up to ten for sale
//   mode=mergebase       a weapon or shield to work on; with disablemaxlevel, one that can grow
//   mode=appendability   a gem to use up
//   type=W               only that kind of template; ability_type=W: of first ability
//
// Each mode remembers an order and a filter of its own.

#include "home/armaments/box/ArmamentSortOption.h"
#include "home/armaments/parts/Armoury.h"
#include "services/screens/FrameWindowBase.h"
#include "services/widgets/lists/RowsInSight.h"

class ArmamentListManager : public FrameWindowBase {
 public:
  using Step = WindowManager::Step;
  enum class Mode : int32_t { View, Select, Sell, MergeBase, AppendAbility };
  // As the frame's parameter: what is selected from the start.
  struct Option {
    std::vector<int64_t> Items;
  };

  engine::Ref<PoolBehavior> itemBase;
  engine::Ref<engine::ScrollView> scrollView;
  engine::Ref<engine::Widget> scrollPanel;
  view::Label sortLabel, bottomLabel, filterAssertLabel;
  view::Object emptyLabel, filterTopPanel, filterBottomPanel, sellBottomPanel;
  view::Label sellBottomSelectLabel, sellBottomGoldLabel;
  view::Button sellBottomButton;

  // Pushes a list; `chosen` hears of every choice for as long as that lives.
  static void Choose(const std::string& url, std::function<void(const armoury::Arm&)> chosen);
  engine::Stream<armoury::Arm> OnItemSelect() const { return onItemSelect; }

  // --- the rows ---
  void CollectItems();
  bool ArmIsEnabled(const armoury::Arm& arm) const;
  void RedrawItem(ScrollListItem& row);
  void RedrawExisting();
  void RedrawAllItems();
  void Redraw();  // all but the rows
  void OnItemClick();
  void OnMergeClick();

  // --- order and filter (ArmamentListManagerSort.cpp) ---
  ArmamentSortOption LoadSortOption(std::string_view name);
  void SetSortOption(ArmamentSortOption option, bool withSave);
  void OnSortClick();
  void OnSortButtonClick();
  void OnFilterButtonClick();

  // --- the sale (ArmamentListManagerSale.cpp) ---
  void OnSellClick();
  void SellItemWithConfirm();
  void SellItems();

  Step OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  Step OnFrameActivate() override;
  void OnFrame() override { RedrawAllItems(); }

  static void Register();

 private:
  void TakeMode(FrameOption& opt);
  bool IsOfWantedKind(const Armament& arm) const;
  void DrawCounts(size_t filteredOut);
  void DrawSortPanel();

  void ToggleSelection(int64_t id);
  void DropUnsellable();
  int64_t SelectedGold() const;
  void DrawSaleBar();

  Mode mode = Mode::Select;
  std::string type, abilityType;
  bool disableMaxLevel = false, disableLockedArms = false, disableMaterial = false;
  bool multiSelect = false;
  size_t multiSelectCount = 0;
  std::vector<int64_t> multiSelectItems;  // in the order of the taps

  ArmamentSortOption SortOption;
  std::string sortOptionName;
  bool filterDisplayed = false;

  Records<Armament> items;
  RowsInSight listItems{{.columns = 5, .pitch = {118, 140}, .roomBelow = 130, .reach = 500}};
  bool firstActivate = true;
  armoury::Arm selectedItem;
  engine::Subject<armoury::Arm> onItemSelect;
};
