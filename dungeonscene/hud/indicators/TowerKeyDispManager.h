#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

// The player's tower keys against how many come back by themselves, and a button to buy more.
class TowerKeyDispManager : public engine::Component {
 public:
  static constexpr int towerkey_id = 1013;

  engine::Ref<engine::Sprite> iconTowerKey;
  engine::Ref<engine::Label> labelTowerKeyNum;

  void UpdateTowerKeyNum();
  void OnPlusTowerKey();

  void OnStart() override;
  void OnFrame() override { UpdateTowerKeyNum(); }
  static void Register();
};
