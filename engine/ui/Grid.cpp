/*
 * Lays children out in rows by measuring them first and moving them afterwards. Measure finds the
 * places from the upper left corner and the size of the whole; Arrange shifts them by the pivot
 * and moves only children whose place differs. As it runs so often, the scroll view above is told
 * only after a real change.
 */
#include "engine/ui/Grid.h"

#include <algorithm>
#include <utility>

#include "engine/object/Registry.h"
#include "engine/ui/ScrollView.h"

namespace engine {

// Finds the places, and returns the size of the whole.
Vector2 Grid::Measure() {
  places_.clear();
  Vector2 whole;
  float left = 0, top = 0;
  size_t firstOfRow = 0;
  for (SceneObject* child : Owner().Children()) {
    if (!child->IsActive() || child->IsDestroyed()) continue;
    if (columns > 0 && places_.size() - firstOfRow == static_cast<size_t>(columns)) {
      firstOfRow = places_.size();
      left = 0;
      top = whole.y + gap.y;
    }
    const auto* widget = child->Get<Widget>();
    const Rect own = widget ? widget->LocalRect() : Rect();
    const Vector2 room{cell.x > 0 ? cell.x : own.width, cell.y > 0 ? cell.y : own.height};
    // A taller one moves the middle of its row down.
    const float taller = std::max(0.0f, top + room.y - whole.y);
    // With heights of 20 and then 30, the first middle is at -10. The second is 10 taller, so the
    // first sinks by 5 to -15, where the second stands too.
    for (size_t i = firstOfRow; i < places_.size(); ++i) places_[i].position.y -= taller / 2;
    whole = {std::max(whole.x, left + room.x), whole.y + taller};
    const Vector2 middle{left + room.x / 2, -(top + whole.y) / 2};
    // A widget's rectangle need not be centred on its object, so its own middle is taken off.
    places_.push_back({child, middle - Vector2{own.x + own.width / 2, own.y + own.height / 2}});
    left += room.x + gap.x;
  }
  return whole;
}

void Grid::Arrange() {
  const Vector2 size = Measure();
  const Vector2 part = PartOf(pivot);
  // A size of 200 by 100 with a centred pivot puts the corner at -100, 50.
  const Vector2 corner{-part.x * size.x, (1 - part.y) * size.y};
  // size_ starts negative, so the first call counts as a change even without children.
  bool hasChanged = std::exchange(size_, size) != size;
  for (const auto& [child, position] : places_) {
    const Vector3 now = child->LocalPosition();
    const Vector3 wanted{corner.x + position.x, corner.y + position.y, now.z};
    if (wanted == now) continue;
    child->SetLocalPosition(wanted);
    hasChanged = true;  // a list that was filled anew may be as long as before
  }
  if (emptyNotice) emptyNotice->SetActive(places_.empty());
  if (!hasChanged) return;
  if (auto* view = Owner().GetInParents<ScrollView>()) view->ContentChanged();
}

void Grid::Register() {
  Registry::Class<Grid, Component>("Grid")
      .ForScripts()
      .Fields<&Grid::columns, &Grid::cell, &Grid::gap, &Grid::pivot, &Grid::emptyNotice>()
      .Operations<&Grid::Arrange>();
}

}  // namespace engine
