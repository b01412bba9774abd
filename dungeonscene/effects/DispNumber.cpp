/*
 * Writes a number into a label and, while EnableFlash is set, alternates its outline frame by
 * frame. SetColor stores the outline colour as well as applying it, because OnFrame needs it to
 * return from the flash.
 */
#include "dungeonscene/effects/DispNumber.h"

#include "engine/object/Registry.h"

void DispNumber::SetNumber(int num) { labelNumber->SetText(std::to_string(num)); }

void DispNumber::SetColor(float body_r, float body_g, float body_b, float body_a, float outline_r,
                          float outline_g, float outline_b, float outline_a) {
  outlineColor = {outline_r, outline_g, outline_b, outline_a};
  labelNumber->SetColour({body_r, body_g, body_b, body_a});
  labelNumber->SetOutlineColour(outlineColor);
}

void DispNumber::OnFrame() {
  if (!EnableFlash) return;
  // flip starts false, so the first flashing frame shows the default colour and the second the
  // stored one.
  labelNumber->SetOutlineColour(flip ? outlineColor : engine::Colour());
  flip = !flip;
}

void DispNumber::Register() {
  engine::Registry::Class<DispNumber, engine::Component>("DispNumber")
      .Field("labelNumber", &DispNumber::labelNumber)
      .Field("EnableFlash", &DispNumber::EnableFlash)
      .Operation<&DispNumber::SetNumber>("SetNumber")
      .Operation<&DispNumber::SetColor>("SetColor");
}
