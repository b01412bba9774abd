/*
 * Compares the screen's shape with a threshold once, at the start, and sets the object's scale and
 * perhaps its position; a later turn of the screen changes nothing.
 */
#include "startup/flow/ScreenSizeAdjust.h"

#include "engine/draw/Screen.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"

void ScreenSizeAdjust::OnStart() {
  const auto width = static_cast<float>(engine::Screen::Width());
  const auto height = static_cast<float>(engine::Screen::Height());
  // With 3 for 4 the limit is 0.75: 1080 by 1920 gives 0.5625 and stays at scale 1, 1920 by 1080
  // gives about 1.78 and is enlarged.
  is_adjust_scale = width / height > threshold_x / threshold_y;
  if (!is_adjust_scale) return Owner().SetLocalScale({1, 1, 1});
  Owner().SetLocalScale({adjust_scale_x, adjust_scale_y, 1});
  if (is_adjust_pos) Owner().SetLocalPosition({adjust_pos_x, adjust_pos_y, 0});
}

void ScreenSizeAdjust::Register() {
  engine::Registry::Class<ScreenSizeAdjust, engine::Component>("ScreenSizeAdjust")
      .Fields<&ScreenSizeAdjust::adjust_scale_x, &ScreenSizeAdjust::adjust_scale_y,
              &ScreenSizeAdjust::threshold_x, &ScreenSizeAdjust::threshold_y,
              &ScreenSizeAdjust::is_adjust_pos, &ScreenSizeAdjust::adjust_pos_x,
              &ScreenSizeAdjust::adjust_pos_y>();
}
