#pragma once

// Moves what lies below it with the finger, inside the clipping rectangle of the panel on its
// object. Scrolling by d moves the object by d and the clipping by -d, so the window stays where it
// is, and lists can compute with either. Every collider below takes part; a disabled scroll view
// does not move.

#include "engine/input/Input.h"
#include "engine/screen/Bounds.h"
#include "engine/ui/Panel.h"

namespace engine {

class ScrollBar;

class ScrollView : public Component {
 public:
  enum class Movement { Horizontal, Vertical, Both };
  Movement movement = Movement::Vertical;
  Ref<ScrollBar> horizontalBar, verticalBar;

  void ResetToStart();  // left and top
  // 0 at the start, 1 at the end. What fits is at 0.
  Vector2 DragAmount() const;
  void SetDragAmount(float x, float y);
  void MoveBy(Vector3 way);
  // Brings the content back into the window, at once or with a spring. False when it was inside.
  bool RestrictWithinBounds(bool atOnce, bool horizontal = true, bool vertical = true);

  // There is more or less below it: the bars show that, and what has become too short comes back.
  void ContentChanged();

  bool IsDragging() const { return fingers_ > 0; }
  // Units per second that it goes on with by itself.
  Vector2 Momentum() const { return momentum_; }
  void SetMomentum(Vector2 momentum) { momentum_ = momentum; }
  // For pages side by side, counted from the left: where a drag that has just ended leads. That is
  // the nearest one, and after a flick the next one, however short it was.
  int PageAfterDrag(float pageWidth) const;

  // Around all widgets below, in the space of this object. An empty list is as large as its window,
  // and so stays where it is until it is filled.
  Bounds ContentBounds() const;

  // --- for touches and bars ---
  bool WouldScroll(Vector2 way) const;  // the finger goes along the view's direction
  bool Press();                         // true when this has stopped it as it glided
  void Drag(const Touch& touch);
  void Release();

  void OnStart() override;
  void OnMotionStep() override;
  void OnDisable() override;

  static void Register();

 private:
  Panel& Window() const;
  Vector3 WayBack(bool horizontal, bool vertical) const;
  void FollowBars();
  void ShowInBars() const;

  int fingers_ = 0;
  Vector2 dragged_;  // in this frame
  Vector2 fingerWay_;
  float fingerSeconds_ = 0;
  Vector2 momentum_;
  bool isSpringing_ = false;
};

}  // namespace engine
