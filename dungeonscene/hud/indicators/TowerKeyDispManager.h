#pragma once

#include <string_view>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

// The player's tower keys against how many come back by themselves, and a button to buy more.
class TowerKeyDispManager : public engine::Component {
 public:
  static constexpr int towerkey_id = 1013;

  engine::Ref<engine::Sprite> iconTowerKey;
  engine::Ref<engine::Label> labelTowerKeyNum;

  static int Owned();
  void UpdateTowerKeyNum();
  void OnPlusTowerKey();
  // Asks whether to buy some. The message gets price and name. False when the shop has none.
  static bool OfferKeys(const std::string& code);

  void OnStart() override;
  void OnFrame() override { UpdateTowerKeyNum(); }
  static void Register();
};
