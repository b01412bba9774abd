#pragma once

#include <string>

#include "dungeonscene/map/MiniMapManager.h"

// A line of the mini map's legend: it stands on a label, and puts a marker before it.
class MiniMapWindowChip : public engine::Component {
 public:
  std::string title;
  MiniMapManager::ColorName colorName = MiniMapManager::ColorName::Floor;

  void OnStart() override;

  static void Register();
};
