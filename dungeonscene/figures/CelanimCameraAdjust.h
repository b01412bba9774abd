#pragma once

#include "engine/object/Component.h"

// Makes the camera of its object show baseWidth units across, on a screen of any shape.
class CelanimCameraAdjust : public engine::Component {
 public:
  float baseWidth = 640;
  float baseHeight = 1136;

  void OnAwake() override;

  static void Register();
};
