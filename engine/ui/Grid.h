#pragma once

#include <vector>

#include "engine/ui/Widget.h"

namespace engine {

// Puts the active children of its object into rows, from the upper left, and keeps them so when
// they come, go or change their size.
class Grid : public Component {
 public:
  int columns = 1;  // 0: all in one row
  Vector2 cell;     // a side of 0 is that of each child's own widget
  Vector2 gap;
  Pivot pivot = Pivot::Centre;   // where the object stands in the whole
  Ref<SceneObject> emptyNotice;  // shown while there are no children

  // Done at the end of every frame; for code that needs the places at once.
  void Arrange();

  void OnEnable() override { Arrange(); }
  void OnLateFrame() override { Arrange(); }

  static void Register();

 private:
  struct Place {
    SceneObject* child;
    Vector2 position;  // from the upper left corner of the whole
  };
  Vector2 Measure();

  std::vector<Place> places_;
  Vector2 size_{-1, -1};
};

}  // namespace engine
