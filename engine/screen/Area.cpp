/*
 * Works out where an anchored rectangle belongs and how alpha adds up along the tree.
 * UpdateAnchors brings the present rectangle into the space around its object, asks an AnchorSpace
 * for the place of each side, and gives the outcome to Fit, with which the derived class takes
 * that place. Everything is compared in that one space, whether a side is held by the parent,
 * another object or the screen.
 */
#include "engine/screen/Area.h"

#include <cmath>

#include "engine/object/Registry.h"
#include "engine/screen/Camera.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"

namespace engine {

namespace {

// One count for all areas: it tells that some alpha has changed, not whose.
uint32_t alphaVersion = 0;

// The rectangle of an object in its own space: of its widget, else of its panel, else its origin.
Rect RectOf(const SceneObject& object) {
  if (const auto* widget = object.Get<Widget>()) return widget->LocalRect();
  if (const auto* panel = object.Get<Panel>()) return panel->LocalRect();
  return {};
}

// Measures in the space of the parent or, for a root, in that of the world. It holds a reference
// to the object and is meant for one update only.
class AnchorSpace {
 public:
  explicit AnchorSpace(const SceneObject& object) : object_(object), around_(object.Parent()) {}

  // Where the side is held, in the space around the object; `now` when nothing holds it.
  float Horizontal(const AnchorSide& side, float now) const { return Place(side, now, 0); }
  float Vertical(const AnchorSide& side, float now) const { return Place(side, now, 1); }

 private:
  float Place(const AnchorSide& side, float now, int axis) const {
    Vector2 low, high;
    if (!Corners(side, low, high)) return now;
    const float from = axis == 0 ? low.x : low.y, to = axis == 0 ? high.x : high.y;
    // The offset is added after rounding, so it keeps its fraction. From 0 to 301 with `relative`
    // 0.5 and `offset` 10, the middle 150.5 becomes 151 and the side stands at 161.
    return std::round(from + (to - from) * side.relative) + side.offset;
  }

  bool Corners(const AnchorSide& side, Vector2& low, Vector2& high) const {
    switch (side.to) {
      case AnchorSide::To::Nothing:
        return false;
      case AnchorSide::To::Parent: {
        // The parent's own space is the one measured in, so its rectangle needs no conversion. A
        // root has no parent and gets an empty rectangle at the origin, which leaves just the
        // offset.
        const Rect rect = around_ ? RectOf(*around_) : Rect();
        low = {rect.x, rect.y};
        high = {rect.x + rect.width, rect.y + rect.height};
        return true;
      }
      case AnchorSide::To::Object: {
        // Without its object the side stays where it is, as it does below when no camera shows the
        // layer.
        if (!side.object) return false;
        const Rect rect = RectOf(*side.object);
        low = ToAround(side.object->ToWorld({rect.x, rect.y, 0}));
        high = ToAround(side.object->ToWorld({rect.x + rect.width, rect.y + rect.height, 0}));
        return true;
      }
      case AnchorSide::To::Screen: {
        const Camera* camera = Camera::OfLayer(object_.layer);
        if (!camera) return false;
        low = ToAround(camera->FromViewport({0, 0}));
        high = ToAround(camera->FromViewport({1, 1}));
        return true;
      }
    }
    return false;
  }

  Vector2 ToAround(Vector3 world) const {
    if (around_) world = around_->ToLocal(world);
    return {world.x, world.y};
  }

  const SceneObject& object_;
  const SceneObject* around_;
};

}  // namespace

bool Area::IsAnchored() const {
  constexpr auto kNothing = AnchorSide::To::Nothing;
  return leftAnchor.to != kNothing || rightAnchor.to != kNothing || bottomAnchor.to != kNothing ||
         topAnchor.to != kNothing;
}

void Area::UpdateAnchors() {
  if (!IsAnchored()) return;
  const Vector3 position = Owner().LocalPosition();
  Rect now = LocalRect();
  // LocalRect counts from the object's origin; the position moves it into the space around.
  now.x += position.x;
  now.y += position.y;

  const AnchorSpace space(Owner());
  // A side that is not held keeps its distance from the other one.
  const auto hold = [](float& start, float& length, bool holdsStart, bool holdsEnd, float newStart,
                       float newEnd) {
    // Take a start of 10 and a length of 50. With only the end held at 100, the start moves to 50;
    // with the start held at 20 as well, the length becomes 80. Sides that would cross give a
    // length of 0, not a negative one.
    if (holdsStart && holdsEnd) length = std::max(0.0f, newEnd - newStart);
    if (holdsStart) {
      start = newStart;
    } else if (holdsEnd) {
      start = newEnd - length;
    }
  };
  constexpr auto kNothing = AnchorSide::To::Nothing;
  // The arguments are all worked out before `hold` changes `now`, so both sides are measured from
  // the old rectangle.
  hold(now.x, now.width, leftAnchor.to != kNothing, rightAnchor.to != kNothing,
       space.Horizontal(leftAnchor, now.x), space.Horizontal(rightAnchor, now.x + now.width));
  hold(now.y, now.height, bottomAnchor.to != kNothing, topAnchor.to != kNothing,
       space.Vertical(bottomAnchor, now.y), space.Vertical(topAnchor, now.y + now.height));
  Fit(now);
}

// The offsets have to move along, or the next UpdateAnchors would pull the rectangle back. For a
// side that nothing holds, the offset has no effect.
void Area::MoveBy(Vector2 offset) {
  Owner().SetLocalPosition(Owner().LocalPosition() + Vector3{offset.x, offset.y, 0});
  leftAnchor.offset += offset.x;
  rightAnchor.offset += offset.x;
  bottomAnchor.offset += offset.y;
  topAnchor.offset += offset.y;
}

// Multiplies from the object itself up to its root: 0.5 below 0.5 gives 0.25. Areas that are
// switched off don't count.
float Area::FinalAlpha() const {
  float alpha = 1;
  for (const SceneObject* object = &Owner(); object; object = object->Parent()) {
    for (const Component* component : object->Components()) {
      const auto* area = dynamic_cast<const Area*>(component);
      if (area && area->IsEnabled()) alpha *= area->Alpha();
    }
  }
  return alpha;
}

uint32_t Area::AlphaVersion() { return alphaVersion; }

void Area::AlphaChanged() { ++alphaVersion; }

// The anchors are plain fields, but alpha goes through its getter and setter, as each derived
// class stores it in its own way.
void Area::Register() {
  Registry::Enumeration<AnchorSide::To>("AnchorSide+To")
      .Entry("Nothing", AnchorSide::To::Nothing)
      .Entry("Parent", AnchorSide::To::Parent)
      .Entry("Screen", AnchorSide::To::Screen)
      .Entry("Object", AnchorSide::To::Object);
  Registry::Class<AnchorSide>("AnchorSide")
      .Fields<&AnchorSide::to, &AnchorSide::object, &AnchorSide::relative, &AnchorSide::offset>();
  Registry::Class<Area, Component>("Area")
      .ForScripts()
      .Fields<&Area::leftAnchor, &Area::rightAnchor, &Area::bottomAnchor, &Area::topAnchor>()
      .Property<&Area::Alpha, &Area::SetAlpha>("alpha")
      .Operations<&Area::UpdateAnchors>();
}

}  // namespace engine
