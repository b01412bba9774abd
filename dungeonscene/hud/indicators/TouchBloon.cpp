/*
 * Asks the button of its own object in every frame; without a button the balloon stays hidden.
 */
#include "dungeonscene/hud/indicators/TouchBloon.h"

#include "engine/object/Registry.h"
#include "engine/ui/Button.h"

void TouchBloon::OnFrame() {
  const auto* button = Owner().Get<engine::Button>();
  baloon->SetActive(button && button->IsPressed());
}

void TouchBloon::Register() {
  using C = TouchBloon;
  engine::Registry::Class<C, engine::Component>("TouchBloon").Fields<&C::baloon>();
}
