#pragma once

// How the panels of the home scene come and go. Such a panel is made from "Home/SlidingPanel": its
// tween brings it in from the right, and it hides itself when it has left. An absent panel is
// passed over.

#include "engine/object/Ref.h"

namespace engine {
class SceneObject;
}

class SlidingPanel {
 public:
  using Panel = engine::Ref<engine::SceneObject>;

  static constexpr float kAfterAnother = 0.3f;  // the delay that lets another one leave first

  static void SlideIn(const Panel& panel, float delay = 0);
  static void SlideOut(const Panel& panel);
  static void Hide(const Panel& panel);    // at once; it slides in from the side the next time
  static bool IsOpen(const Panel& panel);  // shown, and not on its way out
};
