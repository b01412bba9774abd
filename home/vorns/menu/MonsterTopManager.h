#pragma once

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

// Announces a bonus for merges while the server has one, with the time that is left.
class MonsterTopManager : public engine::Component {
 public:
  view::Label BonusLabel, RestLabel;

  void UpdateBonusLabel();

  void OnEnable() override { UpdateBonusLabel(); }
  void OnFrame() override;

  static void Register();

 private:
  float timer = 0;
};
