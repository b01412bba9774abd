/*
 * Lays out the spotlight around one rectangle: masks and ring, pointer, balloon and skip button.
 * The rectangle gives its lower left corner and its size, with y growing upwards, in the
 * coordinates of the owner. Each setter looks its parts up by name at every call and keeps no
 * layout between calls, so the caller passes the same rectangle to all of them whenever the hole
 * moves.
 */
#include "scripting/tutorials/FilterTutorial.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/scene/Util.h"

namespace {

using Side = FilterTutorial::Side;

bool IsSideways(Side side) { return side == Side::Left || side == Side::Right; }

// Puts it `gap` beyond the middle of that side, and turns its top away from the hole.
void PutAtSide(engine::SceneObject& object, engine::Rect hole, Side side, float gap) {
  struct Way {
    float x, y, degrees;
  };
  // Indexed by the value of Side, so the rows must keep the order None, Left, Right, Top, Bottom.
  // With a hole of {100, 50, 40, 20}, Left and a gap of 5, x is 120 - 25 = 95 and y stays in the
  // middle at 60, turned by 90 degrees.
  constexpr Way kWays[] = {{0, 0, 0}, {-1, 0, 90}, {1, 0, 270}, {0, 1, 0}, {0, -1, 180}};
  const Way way = kWays[std::clamp(static_cast<int>(side), 0, 4)];
  object.SetActive(side != Side::None);
  object.SetLocalPosition({hole.x + hole.width / 2 + way.x * (hole.width / 2 + gap),
                           hole.y + hole.height / 2 + way.y * (hole.height / 2 + gap), 0});
  object.SetLocalRotation(engine::Quaternion::Euler({0, 0, way.degrees}));
}

// A balloon at the edge keeps its tail there, and its body on the screen.
void KeepBodyOnScreen(const engine::SceneObject& balloon, engine::Widget& body, Side side) {
  constexpr float kHalfScreen = 312;
  const float x = balloon.LocalPosition().x;
  // How far the middle of the body may be from the middle of the screen. A body 400 wide has room
  // for 112, so a balloon at x = 200 gets a shift of -88 and its body ends at 312. One too wide
  // for the screen gets no room and is centred.
  const float room = std::max(kHalfScreen - static_cast<float>(body.Width()) / 2, 0.f);
  const float shift = IsSideways(side) ? 0 : std::clamp(x, -room, room) - x;
  // Below the hole the balloon is turned by 180 degrees, so its own x axis points the other way
  // and the shift changes its sign.
  body.Owner().SetLocalPosition(
      {side == Side::Bottom ? -shift : shift, body.Owner().LocalPosition().y, 0});
}

}  // namespace

void FilterTutorial::SetHole(engine::Rect hole, bool showRing) {
  // The middle and the half sizes are rounded first and all four masks use the results, so their
  // edges meet without a gap. For x = 10.4 and a width of 21 the middle is 21 and the half is 10:
  // the hole goes from 11 to 31.
  const float x = std::nearbyint(hole.x + hole.width / 2);
  const float y = std::nearbyint(hole.y + hole.height / 2);
  const float halfWidth = std::nearbyint(hole.width / 2);
  const float halfHeight = std::nearbyint(hole.height / 2);
  const struct {
    const char* name;
    engine::Vector3 place;
    bool spansHole;
  } masks[] = {{"Sprite(0_Left)", {x - halfWidth, 0, 0}, false},
               {"Sprite(1_Right)", {x + halfWidth, 0, 0}, false},
               {"Sprite(2_Top)", {x, y + halfHeight, 0}, true},
               {"Sprite(3_Bottm)", {x, y - halfHeight, 0}, true}};
  for (const auto& [name, place, spansHole] : masks) {
    auto* mask = Util::FindByName<engine::Widget>(Owner(), name);
    if (!mask) continue;
    mask->Owner().SetLocalPosition(place);
    // The upper and lower masks only close the column over and under the hole; the side masks keep
    // their width. The collider is fitted after this, since it has to follow the new size.
    if (spansHole) mask->SetWidth(static_cast<int>(2 * halfWidth));
    mask->ResizeCollider();
  }

  auto* ring = Util::FindByName<engine::Widget>(Owner(), "Sprite(Circle)");
  if (!ring) return;
  ring->Owner().SetActive(showRing);
  ring->SetAlpha(0);
  ring->UpdateAnchors();
  if (auto* fade = ring->Owner().Get<engine::AlphaTween>()) fade->Restart();
}

void FilterTutorial::SetPointer(engine::Rect hole, Side side) {
  if (engine::SceneObject* pointer = Owner().Find("Sprite")) PutAtSide(*pointer, hole, side, 0);
}

void FilterTutorial::SetBalloon(engine::Rect hole, Side side, engine::Vector2 offset,
                                float textWidth, const std::string& text, bool showWaitButton) {
  engine::SceneObject* balloon = Util::FindByName(Owner(), "Sprite(Balloon)");
  if (!balloon) return;
  // The offset moves the balloon alone; masks and pointer stay at the real hole.
  PutAtSide(*balloon, {hole.x + offset.x, hole.y + offset.y, hole.width, hole.height}, side, 5);
  if (side == Side::None) return;
  if (engine::SceneObject* wait = Util::FindByName(*balloon, "Container(WaitButton)")) {
    wait->SetActive(showWaitButton);
  }

  auto* body = Util::FindByName<engine::Widget>(*balloon, "Sprite");
  auto* inside = Util::FindByName<engine::Widget>(*balloon, "Container");
  auto* label = Util::FindByName<engine::Label>(*balloon, "Label");
  if (!body || !inside || !label) return;
  // The width is set before the text and the height is left practically unlimited, because the
  // size of the label is read below to fit the body.
  label->SetSize(static_cast<int>(textWidth), 100000);
  Util::SetJPText(*label, text);
  inside->UpdateAnchors();
  // At the left or right the balloon is turned by a quarter, so its width runs along the height of
  // the text. If the body exceeds its container by 40 and 30, a label of 200 by 60 needs 240 by 90
  // above the hole, but 100 by 230 beside it.
  const int along = IsSideways(side) ? label->Height() : label->Width();
  const int across = IsSideways(side) ? label->Width() : label->Height();
  body->SetSize(along + body->Width() - inside->Width(),
                across + body->Height() - inside->Height());
  KeepBodyOnScreen(*balloon, *body, side);
  inside->UpdateAnchors();
  // Undoes the turn of the balloon for the text, which has to stay upright on every side.
  label->Owner().SetWorldRotation({});
  label->Owner().SetLocalPosition({});
}

void FilterTutorial::SetSkip(engine::Rect hole, bool shown) {
  constexpr float kHeight = 480;
  engine::SceneObject* skip = Owner().Find("Skip");
  if (!skip) return;
  // Tells where the button goes, not the hole: a hole with its middle below zero sends it to the
  // top, any other to the bottom.
  const bool isAbove = hole.y + hole.height / 2 < 0;
  skip->SetLocalPosition({skip->LocalPosition().x, isAbove ? kHeight : -kHeight, 0});
  skip->SetActive(shown);
}

void FilterTutorial::Register() {
  engine::Registry::Class<FilterTutorial, Component>("FilterTutorial")
      .Fields<&FilterTutorial::touchFilter>()
      .Operations<&FilterTutorial::OnTouch, &FilterTutorial::OnSkip>();
}
