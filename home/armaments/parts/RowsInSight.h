#pragma once

#include <functional>
#include <vector>

#include "account/Records.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widget.h"
#include "home/armaments/parts/Armoury.h"
#include "services/widgets/lists/PoolBehavior.h"

// The places of a scrolling list of armaments. Only those near the window have an object, so a full
// box costs what a small one does.
class RowsInSight {
 public:
  struct Shape {
    int columns;
    engine::Vector2 pitch;
    float roomBelow;  // the list can be scrolled this far beyond its last row
    float reach;      // from the middle of the window to the farthest row with an object
  };
  using Draw = std::function<void(ScrollListItem&)>;

  explicit RowsInSight(Shape shape) : shape_(shape) {}

  // `content` lies in `scrollView`, with its pivot at the top.
  void Attach(engine::Ref<PoolBehavior> pool, engine::Ref<engine::ScrollView> scrollView,
              engine::Ref<engine::Widget> content);
  void Place(const Records<Armament>& arms);  // in the place of those before
  void Follow(const Draw& draw);              // the window; draws the rows that come into sight
  void Rewind() { rewinds_ = true; }  // with the next Follow: a hidden list cannot be measured
  void ForEachInSight(const Draw& draw);

  bool IsEmpty() const { return rows_.empty(); }
  static armoury::Arm ArmOf(const ScrollListItem& row);

 private:
  void Release(ScrollListItem& row);

  Shape shape_;
  engine::Ref<PoolBehavior> pool_;
  engine::Ref<engine::ScrollView> view_;
  engine::Ref<engine::Widget> content_;
  std::vector<ScrollListItem> rows_;
  bool isResized_ = false, rewinds_ = false;
};
