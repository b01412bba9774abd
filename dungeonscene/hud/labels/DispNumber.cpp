/*
 * Writes a number into a label and, while EnableFlash is set, swaps the outline between the colour
 * given to SetColor and a default one.
 */
#include "dungeonscene/hud/labels/DispNumber.h"

#include <utility>

#include "engine/frame/Beats.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"

void DispNumber::SetNumber(int num) { labelNumber->SetText(std::to_string(num)); }

void DispNumber::SetColor(float body_r, float body_g, float body_b, float body_a, float outline_r,
                          float outline_g, float outline_b, float outline_a) {
  bodyColor = {body_r, body_g, body_b, body_a};
  outlineColor = {outline_r, outline_g, outline_b, outline_a};
  labelNumber->SetColour(bodyColor);
  labelNumber->SetOutlineColour(outlineColor);
}

void DispNumber::OnFrame() {
  if (!EnableFlash || engine::Beats::Passed() == 0) return;
  // Flips at most once a frame, however many beats have passed. flip starts false, so the first
  // flip shows the default colour.
  labelNumber->SetOutlineColour(std::exchange(flip, !flip) ? outlineColor : engine::Colour{});
}

void DispNumber::Register() {
  using C = DispNumber;
  engine::Registry::Class<C, engine::Component>("DispNumber")
      .Fields<&C::labelNumber, &C::EnableFlash>()
      .Operations<&C::SetNumber, &C::SetColor>();
}
