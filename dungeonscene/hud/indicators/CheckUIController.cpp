/*
 * Registers the two objects, of which OnFrame makes the second follow the first.
 */
#include "dungeonscene/hud/indicators/CheckUIController.h"

#include "engine/object/Registry.h"

void CheckUIController::Register() {
  using C = CheckUIController;
  engine::Registry::Class<C, engine::Component>("CheckUIController")
      .Fields<&C::_uiController, &C::_imagePickup>();
}
