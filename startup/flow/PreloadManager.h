#pragma once

#include <vector>

#include "foundation/scene/Singletons.h"

// Keeps templates, and all that they show, loaded as long as the program runs.
class PreloadManager : public ScnImortalSingleton<PreloadManager> {
 public:
  using Templates = std::vector<engine::Ref<engine::SceneObject>>;
  Templates materials, atlases, shaders;

  static void Register();
};
