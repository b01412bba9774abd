#pragma once

#include "engine/ui/Sprite.h"

// Switches a filter that darkens the whole screen.
class MapFloorManager : public engine::Component {
 public:
  engine::Ref<engine::Sprite> spriteDarkFilter;

  void SetDarkFilter(bool valid);
  bool IsDark() const { return isValid; }

  static void Register();

 private:
  bool isValid = true;
};
