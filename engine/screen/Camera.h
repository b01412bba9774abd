#pragma once

// Looks at the layers of the scene from straight in front. Its object's position is the middle of
// the screen. Points on the screen are pixels from the lower left corner.

#include "engine/draw/View.h"
#include "engine/screen/Canvas.h"

namespace engine {

class ScreenRoot;

class Camera : public ScreenPart {
 public:
  int layers = -1;            // one bit for each layer
  int depth = 0;              // cameras with a higher one draw over the others
  float visibleHeight = 0;    // in units; 0: the design height of the root
  bool isForWidgets = false;  // the one whose object parents dialogs

  bool Sees(int layer) const { return layers >> (layer & 31) & 1; }
  View GetView() const;

  Vector2 ToScreen(Vector3 world) const;
  Vector3 ToWorld(Vector2 screen) const;
  Vector3 FromViewport(Vector2 part) const;  // each from 0 to 1

  static Camera* ForWidgets();        // of the current scene; null when there is none
  static Camera* OfLayer(int layer);  // the topmost that draws it; null when there is none

  static void Register();

 private:
  friend class Canvas;
  float VisibleHeight() const;

  Ref<ScreenRoot> root_;  // of its own tree, else the first one
};

}  // namespace engine
