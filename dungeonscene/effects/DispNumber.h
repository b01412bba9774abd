#pragma once

#include "engine/ui/Label.h"

// A number that rises over the map: damage, gold.
class DispNumber : public engine::Component {
 public:
  engine::Ref<engine::Label> labelNumber;
  bool EnableFlash = false;  // its outline is white in every other frame

  void SetNumber(int num);
  void SetColor(float body_r, float body_g, float body_b, float body_a, float outline_r,
                float outline_g, float outline_b, float outline_a);

  void OnFrame() override;

  static void Register();

 private:
  engine::Colour outlineColor{0, 0, 0, 1};
  bool flip = false;
};
