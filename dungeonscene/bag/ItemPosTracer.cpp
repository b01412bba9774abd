/*
 * Places its object once, at the start, by the screen's height.
 */
#include "dungeonscene/bag/ItemPosTracer.h"

#include "engine/draw/Screen.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"

void ItemPosTracer::OnStart() {
  button_scale = engine::Screen::Height() / 640.0f;
  // A height of 1280 gives scale 2 and half 21.2, so the place is (-131.2, 171.2).
  const float half = 84.8f / button_scale * 0.5f;
  Owner().SetLocalPosition({-110 - half, 150 + half, 0});
}

void ItemPosTracer::Register() {
  engine::Registry::Class<ItemPosTracer, engine::Component>("ItemPosTracer");
}
