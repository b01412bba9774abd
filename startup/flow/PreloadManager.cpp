#include "startup/flow/PreloadManager.h"

#include "engine/object/Registry.h"

void PreloadManager::Register() {
  engine::Registry::Class<PreloadManager, engine::Component>("PreloadManager")
      .Field("materials", &PreloadManager::materials)
      .Field("atlases", &PreloadManager::atlases)
      .Field("shaders", &PreloadManager::shaders);
}
