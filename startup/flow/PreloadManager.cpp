/*
 * Makes the three lists of templates known to the registry as fields.
 */
#include "startup/flow/PreloadManager.h"

#include "engine/object/Registry.h"

void PreloadManager::Register() {
  engine::Registry::Class<PreloadManager, engine::Component>("PreloadManager")
      .Fields<&PreloadManager::materials, &PreloadManager::atlases, &PreloadManager::shaders>();
}
