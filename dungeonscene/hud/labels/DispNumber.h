#pragma once

#include "engine/math/Vector.h"
#include "engine/object/Component.h"

namespace engine {
class Label;
}

// A number that flies up from a blow or from gold.
class DispNumber : public engine::Component {
 public:
  engine::Ref<engine::Label> labelNumber;
  bool EnableFlash = false;  // its outline is white in every other 30th of a second
  engine::Colour bodyColor, outlineColor;

  void SetNumber(int num);
  void SetColor(float body_r, float body_g, float body_b, float body_a, float outline_r,
                float outline_g, float outline_b, float outline_a);

  void OnFrame() override;
  static void Register();

 private:
  bool flip = false;
};
