#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/ScrollView.h"
#include "engine/ui/Widget.h"
#include "services/widgets/lists/PoolBehavior.h"

// The places of a long scrolling list. Only those near the window have an object, so a full box
// costs what a small one does. A short list needs no more than PooledRows.
//
//   RowsInSight rows{{.columns = 1, .pitch = {0, 180}, .roomBelow = 0, .reach = 800}};
//   rows.Attach(pool, scrollView, content);       // once
//   rows.Place({{"Friend:7", friend}, …});         // whenever the list changes
//   rows.Follow([](ScrollListItem& row) { … });   // every frame; fills a row from row.Obj
class RowsInSight {
 public:
  struct Shape {
    int columns;
    engine::Vector2 pitch;
    float roomBelow;  // the list can be scrolled this far beyond its last row
    float reach;      // from the middle of the window to the farthest row with an object
  };
  struct Entry {
    std::string name;     // of the row's object: buttons find their id behind its colon
    engine::Value value;  // what the row shows
  };
  using Draw = std::function<void(ScrollListItem&)>;

  explicit RowsInSight(Shape shape) : shape_(shape) {}

  // `content` lies in `scrollView`, with its pivot at the top.
  void Attach(engine::Ref<PoolBehavior> pool, engine::Ref<engine::ScrollView> scrollView,
              engine::Ref<engine::Widget> content);
  void Place(const std::vector<Entry>& entries);  // in the place of those before
  void Follow(const Draw& draw);                  // the window; draws the rows that come into sight
  // Begins at that entry, with the next Follow: a hidden list cannot be measured.
  void Rewind(size_t first = 0) { rewindsTo_ = first; }
  void ForEachInSight(const Draw& draw);

  bool IsEmpty() const { return rows_.empty(); }

 private:
  struct Row : ScrollListItem {
    std::string name;
  };
  void Release(Row& row);

  Shape shape_;
  engine::Ref<PoolBehavior> pool_;
  engine::Ref<engine::ScrollView> view_;
  engine::Ref<engine::Widget> content_;
  std::vector<Row> rows_;
  bool isResized_ = false;
  std::optional<size_t> rewindsTo_;
};
