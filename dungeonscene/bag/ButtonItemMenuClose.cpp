/*
 * A click makes the parent object inactive, if there is one; Register exposes OnClick by name, so
 * that layouts can call it.
 */
#include "dungeonscene/bag/ButtonItemMenuClose.h"

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "foundation/log/Debug.h"

void ButtonItemMenuClose::OnClick() {
  Marlox::Qs::Debug::Log("close");
  if (Owner().Parent()) Owner().Parent()->SetActive(false);
}

void ButtonItemMenuClose::Register() {
  using C = ButtonItemMenuClose;
  engine::Registry::Class<C, engine::Component>("ButtonItemMenuClose").Operations<&C::OnClick>();
}
