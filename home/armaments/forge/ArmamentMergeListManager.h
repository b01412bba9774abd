#pragma once

#include <map>

#include "home/armaments/forge/ArmamentMergeFilterManager.h"
#include "home/armaments/parts/ArmamentDescManager.h"
#include "home/armaments/parts/Armoury.h"
#include "services/widgets/lists/RowsInSight.h"

// The frame "ArmamentMergeList?baseid=…": all that can power that armament up, each with its
// chance. It closes when the armament can grow no further.
class ArmamentMergeListManager : public FrameWindowBase {
 public:
  engine::Ref<PoolBehavior> itemBase;
  engine::Ref<engine::ScrollView> scrollView;
  engine::Ref<engine::Widget> scrollPanel;
  view::Label itemCountLabel;  // of the listed ones that are no stones
  view::Object noArmLabel, filterHint;
  engine::Ref<ArmamentDescManager> baseArmDesc;

  void Redraw();
  bool Filter(const Armament& arm) const;
  void RedrawAllItems();
  void RedrawItem(ScrollListItem& row);
  void RedrawExisting();

  void OnFilterClick();
  void OnItemClick();
  void MergeArm(armoury::Arm material);

  WindowManager::Step OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  void OnFrame() override { RedrawAllItems(); }

  static void Register();

 private:
  void TakeFilter(ArmamentMergeFilterKey bits);

  armoury::Arm baseArm;
  ArmamentMergeFilterKey filterKey{};
  RowsInSight listItems{{.columns = 1, .pitch = {0, 180}, .roomBelow = 0, .reach = 800}};
  std::map<int64_t, int32_t> rates_;  // by id, as the script gave them at the last redraw
  bool firstActivate = true;          // the next redraw begins at what can be used up
  int32_t usedKind_ = 0;              // by the last work
  float othersFrom_ = 0;              // when other kinds can be picked again
};
