/*
 * Registers the event code, the label and the button by name, and nothing more.
 */
#include "dungeonscene/hud/indicators/EventCheckButton.h"

#include "engine/object/Registry.h"

void EventCheckButton::Register() {
  using C = EventCheckButton;
  engine::Registry::Class<C, engine::Component>("EventCheckButton")
      .Fields<&C::event_code, &C::labelEventEnd, &C::buttonEvent>();
}
