/*
 * Sets the camera's visible height once, on waking, so a later change of the screen's size is not
 * followed.
 */
#include "dungeonscene/figures/CelanimCameraAdjust.h"

#include "engine/draw/Screen.h"
#include "engine/object/Registry.h"
#include "engine/screen/Camera.h"

void CelanimCameraAdjust::OnAwake() {
  using engine::Screen;
  // 640 units across on a screen of 1080 by 1920 need 640 * 1920 / 1080, about 1138 in height.
  Owner().GetOrAdd<engine::Camera>().visibleHeight =
      baseWidth * static_cast<float>(Screen::Height()) / static_cast<float>(Screen::Width());
}

void CelanimCameraAdjust::Register() {
  engine::Registry::Class<CelanimCameraAdjust, engine::Component>("CelanimCameraAdjust")
      .Fields<&CelanimCameraAdjust::baseWidth, &CelanimCameraAdjust::baseHeight>();
}
