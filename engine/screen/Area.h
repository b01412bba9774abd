#pragma once

// What widgets and panels have in common: a rectangle that can be anchored, and an alpha that also
// works on everything below.

#include "engine/screen/Canvas.h"

namespace engine {

// Where one side of a rectangle is held: at a part of another rectangle's width or height, plus an
// offset in units.
struct AnchorSide {
  enum class To { Nothing, Parent, Screen, Object };

  To to = To::Nothing;
  Ref<SceneObject> object;  // for To::Object
  float relative = 0;       // 0: its left or lower side; 1: the other one
  float offset = 0;
};

class Area : public ScreenPart {
 public:
  // Anchors are followed at the end of every frame. Code that changes them and needs the result at
  // once calls UpdateAnchors.
  AnchorSide leftAnchor, rightAnchor, bottomAnchor, topAnchor;
  bool IsAnchored() const;
  void UpdateAnchors();
  // Moves the rectangle, with its anchors where it has any.
  void MoveBy(Vector2 offset);

  virtual float Alpha() const = 0;
  virtual void SetAlpha(float alpha) = 0;
  // With the alphas of all areas above.
  float FinalAlpha() const;

  // In the space of its object.
  virtual Rect LocalRect() const = 0;

  static void Register();

 protected:
  // Rises when an area with others below it has changed its alpha.
  static uint32_t AlphaVersion();
  void AlphaChanged();

  // Takes the place that the anchors ask for: `rect` in the space around its object. Sides that are
  // not anchored are those of now.
  virtual void Fit(Rect rect) = 0;

 private:
  friend class Canvas;
  friend class Panel;
  Area* above_ = nullptr;  // holds while both are shown
};

}  // namespace engine
