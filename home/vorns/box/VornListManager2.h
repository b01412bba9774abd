#pragma once

#include <memory>
#include <vector>

#include "engine/stream/Stream.h"
#include "home/vorns/cells/View.h"
#include "services/scripted/LuaFrameWindow.h"
#include "services/widgets/lists/PoolBehavior.h"

namespace engine {
class ScrollView;
class Widget;
}  // namespace engine
class SortOption;

// The frame "WindowVornList", in which the player picks a vorn in the middle of a run: one that has
// not fought in it yet. Whoever opened it closes it.
class VornListManager2 : public LuaFrameWindow {
 public:
  engine::Ref<PoolBehavior> itemBase;
  engine::Ref<engine::ScrollView> scrollView;
  engine::Ref<engine::Widget> scrollPanel;
  view::Label sortLabel, filterAssertLabel;
  view::Object emptyNotice;

  engine::Stream<view::Vorn> OnVornSelect() const { return onVornSelect; }
  engine::Stream<engine::Unit> OnClose() const { return onClose; }
  void SetSortOption(std::shared_ptr<::SortOption> so, bool withSave);

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  void OnLateFrame() override;
  void OnVornClick();
  void OnCloseClick();
  void OnSortClick();

  static void Register();

 private:
  void Release(ScrollListItem& item);

  std::vector<ScrollListItem> listItems;
  engine::Subject<view::Vorn> onVornSelect;
  engine::Subject<engine::Unit> onClose;
  view::Vorn selectedVorn;
  std::shared_ptr<::SortOption> SortOption;
};
