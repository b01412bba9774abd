#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Atlas.h"
#include "foundation/scene/Singletons.h"

// Finds the small pictures of armaments among the icon atlases. It stands in the first scene.
class ArmIconManager : public ScnImortalSingleton<ArmIconManager> {
 public:
  // Both are none when no atlas has the picture.
  struct SpriteInfo {
    engine::Ref<engine::Atlas> IconAtlas;
    std::string IconSprite;
  };

  static SpriteInfo GetSpriteInfo(int32_t id);  // of a template
  static engine::Atlas* GetAtlas(std::string_view sprite_name);

  static void Register();
};
