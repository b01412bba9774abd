/*
 * Registers the row component and its label for use in layouts.
 */
#include "services/developer/DebugButton.h"

#include "engine/object/Registry.h"

void DebugButton::Register() {
  engine::Registry::Class<DebugButton, engine::Component>("DebugButton")
      .Fields<&DebugButton::Label>();
}
