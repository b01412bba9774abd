#pragma once

#include "engine/object/Component.h"

// For developers: a label that lists what a cell holds. The settings "Game.DebugMap.…" choose the
// lines.
class MapChipDebugPrefab : public engine::Component {
 public:
  int x = 0, y = 0;

  void UpdateInfo();

  static void Register();
};
