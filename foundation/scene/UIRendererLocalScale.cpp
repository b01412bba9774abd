/*
 * Registers the component under its name, with localScale as its only field.
 */
#include "foundation/scene/UIRendererLocalScale.h"

#include "engine/object/Registry.h"

void UIRendererLocalScale::Register() {
  engine::Registry::Class<UIRendererLocalScale, engine::Component>("UIRendererLocalScale")
      .Fields<&UIRendererLocalScale::localScale>();
}
