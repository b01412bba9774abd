/*
 * Treats a template that cannot be created as an error naming its path, which is registered so
 * that layouts can set it.
 */
#include "startup/boot/TemplateCopy.h"

#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"

void TemplateCopy::OnAwake() {
  if (!engine::Resources::Create(path, &Owner())) {
    throw engine::Error("There is no template '" + path + "'");
  }
}

void TemplateCopy::Register() {
  engine::Registry::Class<TemplateCopy, engine::Component>("TemplateCopy")
      .Fields<&TemplateCopy::path>();
}
