/*
 * Makes the equip mark known to the engine, with its sprite and its two switches.
 */
#include "home/vorns/cells/VornButton.h"

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"

void VornButton::Register() {
  using C = VornButton;
  engine::Registry::Class<C, engine::Component>("VornButton")
      .Fields<&C::_activeSprite>()
      .Operations<&C::SetEquip, &C::UnsetEquip>();
}
