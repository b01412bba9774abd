/*
 * Adds the shift once, at the start, to the place the object already has, and does nothing on
 * other screen widths.
 */
#include "home/top/MenuLeftAdjust.h"

#include "engine/draw/Screen.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"

void MenuLeftAdjust::OnStart() {
  if (engine::Screen::Width() != 960) return;
  Owner().SetLocalPosition(Owner().LocalPosition() + engine::Vector3{adjust_x, 0, 0});
}

void MenuLeftAdjust::Register() {
  engine::Registry::Class<MenuLeftAdjust, engine::Component>("MenuLeftAdjust")
      .Fields<&MenuLeftAdjust::adjust_x>();
}
