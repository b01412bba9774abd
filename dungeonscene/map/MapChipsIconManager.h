#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Sprite.h"
#include "foundation/scene/Singletons.h"

// Finds the small pictures of items, traps and rewards. It needs no instance.
class MapChipsIconManager : public ScnImortalSingleton<MapChipsIconManager> {
 public:
  static engine::Atlas* GetAtlas(std::string_view spriteName);  // null when none has it

  static void Register();
};
