/*
 * Ties an icon and a label to one stack item, whose id serves for both picture and count.
 */
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

// How many duel potions the player owns.
class DuelPotionDispManager : public engine::Component {
 public:
  static constexpr int kStackItemId = 2003;

  engine::Ref<engine::Sprite> iconDuelPotion;
  engine::Ref<engine::Label> labelDPotionNum;

  void OnStart() override;
  void OnFrame() override;
  static void Register();
};
