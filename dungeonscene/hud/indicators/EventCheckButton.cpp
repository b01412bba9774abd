#include "dungeonscene/hud/indicators/EventCheckButton.h"

#include "engine/object/Registry.h"

void EventCheckButton::Register() {
  using C = EventCheckButton;
  engine::Registry::Class<C, engine::Component>("EventCheckButton")
      .Field("event_code", &C::event_code)
      .Field("labelEventEnd", &C::labelEventEnd)
      .Field("buttonEvent", &C::buttonEvent);
}
