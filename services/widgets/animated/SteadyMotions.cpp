/*
 * Moves, turns, stretches or lifts an object a little in every frame. Each component works alone
 * on its own object and scales its step by the frame's game time, except the flicker, which counts
 * beats. Those that need a sprite or picture look it up once and do nothing without it.
 */
#include "services/widgets/animated/SteadyMotions.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/frame/Beats.h"
#include "engine/object/Registry.h"
#include "engine/screen/Drawable.h"
#include "engine/system/Clock.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"

void HomeBGUVScroll::OnStart() { texture = Owner().Get<engine::Picture>(); }

void HomeBGUVScroll::OnFrame() {
  if (!texture) return;
  engine::Rect rect = texture->TextureRect();
  rect.x += engine::Clock::DeltaTime() * scrollSpeed;
  // Keeps the offset from 0 up to 1 in both directions: -0.25 becomes 0.75.
  rect.x -= std::floor(rect.x);
  texture->SetTextureRect(rect);
}

void CloudScroll::OnFrame() {
  current += engine::Clock::DeltaTime() * speed;
  const auto* drawn = Owner().Get<engine::Drawable>();
  if (const auto material = drawn ? drawn->GetMaterial() : nullptr) {
    material->SetTextureOffset("_MainTex", {current, 0});
  }
}

void SpinSprite::OnFrame() {
  const float angle = Owner().LocalRotation().EulerAngles().z;
  Owner().SetLocalRotation(
      engine::Quaternion::Euler({0, 0, angle - engine::Clock::DeltaTime() * speedRot}));
}

void StretchMover::OnLateFrame() {
  const engine::Vector3 position = Owner().WorldPosition();
  // The first frame after enabling counts as no movement, so a jump made while hidden does not
  // stretch the object.
  if (std::exchange(first, false)) prevPosition = position;
  const float seconds = engine::Clock::DeltaTime();
  if (seconds <= 0 || Length <= 0) return;  // no speed can be told while time stands

  const engine::Vector3 way = position - std::exchange(prevPosition, position);
  // At 200 units per second, with a rate of 1 and a Length of 100, the stretch is 3 and the width
  // a third.
  const float stretch = std::min(StretchRate * (way.Length() / seconds) / Length + 1, MaxStretch);
  Owner().SetLocalScale({std::max(1 / stretch, MinStretch), stretch, 1});
  const float degrees = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
  // The stretch lies on the y axis, so a quarter turn is added to bring that axis onto the way.
  Owner().SetWorldRotation(engine::Quaternion::Euler({0, 0, degrees + 90}));
}

void TransparentColoredEx::OnAwake() {
  sprite = Owner().Get<engine::Sprite>();
  if (sprite) depth = sprite->Depth();
}

void TransparentColoredEx::OnFrame() {
  // The flag counts as 0 or 1, so the depth never drifts from the one read on waking.
  if (sprite) sprite->SetDepth(depth + flip);
  if (engine::Beats::Passed() > 0) flip = !flip;
}

void RegisterSteadyMotions() {
  using engine::Component, engine::Registry;
  Registry::Class<HomeBGUVScroll, Component>("HomeBGUVScroll")
      .Fields<&HomeBGUVScroll::scrollSpeed>();
  Registry::Class<CloudScroll, Component>("CloudScroll")
      .Fields<&CloudScroll::speed, &CloudScroll::current>();
  Registry::Class<SpinSprite, Component>("SpinSprite").Fields<&SpinSprite::speedRot>();
  Registry::Class<StretchMover, Component>("StretchMover")
      .Fields<&StretchMover::MaxStretch, &StretchMover::MinStretch, &StretchMover::StretchRate,
              &StretchMover::Length>();
  Registry::Class<TransparentColoredEx, Component>("TransparentColoredEx");
}
