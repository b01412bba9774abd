#pragma once

// The screen as a whole: what is shown, in the order in which it covers each other, how it becomes
// triangles, and what lies under a finger. Panels stand in the order of their depths, the widgets
// of a panel in the order of theirs, and the order in the tree breaks ties; the topmost gets the
// touch.
//
// Components of this folder report themselves; nobody else needs to call this class, except for
// Canvas::Start at program start and questions about what is under a point. Nothing here knows what
// a widget is for.

#include <memory>
#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/math/Vector.h"
#include "engine/object/SceneObject.h"

namespace engine {

class BoxCollider;
class Camera;
class Drawable;
class Panel;
class ScreenRoot;
class Widget;

class Canvas {
 public:
  // Takes part in the frame from now on. Without a renderer nothing is drawn, while sizes, bounds
  // and touches still work.
  static void Start(std::unique_ptr<Renderer> renderer = nullptr);
  static void Stop();
  static void SetBackground(Colour32 colour);
  static Renderer* GetRenderer();

  // In drawing order.
  static const std::vector<Panel*>& Panels();
  static const std::vector<Camera*>& Cameras();
  // The topmost collider under a point of the screen, in pixels from the lower left; or null, also
  // beside the screen. Locks keep touches back, but one sees what lies below them.
  static BoxCollider* TopmostAt(Vector2 point, bool throughLocks = false);

  // --- for the components and the frame ---
  // Something has come, gone, or taken another place in the order.
  static void OrderChanged();
  static void Update();              // anchors, then changed geometry
  static void Draw(DrawList& list);  // all that the cameras see
  static void DrawFrame();           // both, with the renderer

 private:
  struct Parts;
  static Parts& All();
  static Parts& Arranged();
};

// Whatever takes part in the order: widgets, panels, colliders, cameras and things that draw
// themselves.
class ScreenPart : public Component {
 private:
  void ActivityChanged() final { Canvas::OrderChanged(); }
};

}  // namespace engine
