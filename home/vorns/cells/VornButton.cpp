#include "home/vorns/cells/VornButton.h"

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"

void VornButton::Register() {
  using C = VornButton;
  engine::Registry::Class<C, engine::Component>("VornButton")
      .Field("_activeSprite", &C::_activeSprite)
      .Operation<&C::SetEquip>("SetEquip")
      .Operation<&C::UnsetEquip>("UnsetEquip");
}
