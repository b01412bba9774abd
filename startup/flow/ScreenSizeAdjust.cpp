#include "startup/flow/ScreenSizeAdjust.h"

#include "engine/draw/Screen.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"

void ScreenSizeAdjust::OnStart() {
  const auto width = static_cast<float>(engine::Screen::Width());
  const auto height = static_cast<float>(engine::Screen::Height());
  is_adjust_scale = width / height > threshold_x / threshold_y;
  if (!is_adjust_scale) return Owner().SetLocalScale({1, 1, 1});
  Owner().SetLocalScale({adjust_scale_x, adjust_scale_y, 1});
  if (is_adjust_pos) Owner().SetLocalPosition({adjust_pos_x, adjust_pos_y, 0});
}

void ScreenSizeAdjust::Register() {
  engine::Registry::Class<ScreenSizeAdjust, engine::Component>("ScreenSizeAdjust")
      .Field("adjust_scale_x", &ScreenSizeAdjust::adjust_scale_x)
      .Field("adjust_scale_y", &ScreenSizeAdjust::adjust_scale_y)
      .Field("threshold_x", &ScreenSizeAdjust::threshold_x)
      .Field("threshold_y", &ScreenSizeAdjust::threshold_y)
      .Field("is_adjust_pos", &ScreenSizeAdjust::is_adjust_pos)
      .Field("adjust_pos_x", &ScreenSizeAdjust::adjust_pos_x)
      .Field("adjust_pos_y", &ScreenSizeAdjust::adjust_pos_y);
}
