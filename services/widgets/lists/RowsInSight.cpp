/*
 * Turns a list of entries into places on a grid and gives objects only to those near the window.
 * Attach must come first; Place then lays out the entries, and Follow, called every frame, carries
 * out a waiting rewind, returns far rows to the pool and draws the new ones.
 */
#include "services/widgets/lists/RowsInSight.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/ui/Panel.h"

void RowsInSight::Attach(engine::Ref<PoolBehavior> pool, engine::Ref<engine::ScrollView> scrollView,
                         engine::Ref<engine::Widget> content) {
  pool_ = pool;
  view_ = scrollView;
  content_ = content;
}

void RowsInSight::Release(Row& row) {
  if (const auto object = std::exchange(row.GameObj, nullptr)) pool_->Release(*object);
}

void RowsInSight::Place(const std::vector<Entry>& entries) {
  for (Row& row : rows_) Release(row);
  rows_.clear();
  const float middleColumn = float(shape_.columns - 1) / 2;
  for (const Entry& entry : entries) {
    const auto [line, column] = std::div(int(rows_.size()), shape_.columns);
    const engine::Vector3 position{(float(column) - middleColumn) * shape_.pitch.x,
                                   -(float(line) + 0.5f) * shape_.pitch.y, 0};
    rows_.push_back({{position, entry.value, nullptr}, entry.name});
  }

  // Lower edge of the last line: with a pitch of 180, two lines lie at -90 and -270, and the end
  // is 90 + 270 = 360.
  const float end = rows_.empty() ? 0 : shape_.pitch.y / 2 - rows_.back().Position.y;
  const float window = engine::Ref(view_->Owner().Get<engine::Panel>())->clipSize.y;
  content_->SetHeight(int(std::max(end + shape_.roomBelow, window)));
  isResized_ = true;
}

void RowsInSight::Follow(const Draw& draw) {
  if (!view_) return;
  if (const auto first = std::exchange(rewindsTo_, std::nullopt)) {
    // The list may have shrunk since Rewind was called; an entry beyond its end means the top.
    const size_t line = *first < rows_.size() ? *first / size_t(shape_.columns) : 0;
    view_->ResetToStart();
    view_->MoveBy({0, float(line) * shape_.pitch.y, 0});
    isResized_ |= line > 0;
  }
  if (std::exchange(isResized_, false)) view_->ContentChanged();
  // The window's middle, measured from the content as the rows' positions are.
  const float middle = engine::Ref(view_->Owner().Get<engine::Panel>())->clipOffset.y -
                       content_->Owner().LocalPosition().y;
  const auto isNear = [&](const ScrollListItem& row) {
    return std::abs(row.Position.y - middle) <= shape_.reach;
  };
  // Far rows go back before new ones are made, so that their objects can serve again in the same
  // frame.
  for (Row& row : rows_) {
    if (!isNear(row)) Release(row);
  }
  for (Row& row : rows_) {
    if (row.GameObj || !isNear(row)) continue;
    row.GameObj = &pool_->Create();
    row.GameObj->name = row.name;
    row.GameObj->SetParent(&content_->Owner(), engine::Keep::LocalValues);
    row.GameObj->SetLocalPosition(row.Position);
    row.GameObj->SetActive(true);
    draw(row);
  }
}

void RowsInSight::ForEachInSight(const Draw& draw) {
  for (ScrollListItem& row : rows_) {
    if (row.GameObj) draw(row);
  }
}
