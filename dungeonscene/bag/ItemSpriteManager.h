#pragma once

#include "engine/object/Component.h"

// On the figure of an item that lies on the floor.
class ItemSpriteManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> effect_a;  // its glow
  int x = 0, y = 0;                           // its cell

  void SetEffect(int effect);  // 1 shows the glow, 0 hides it

  static void Register();
};
