#pragma once

#include <vector>

#include "home/armaments/parts/ArmamentIconManager.h"

// The panel that describes an armament (Armaments/Desc): icon, name, strength and slots.
class ArmamentDescManager : public engine::Component {
 public:
  engine::Ref<ArmamentIconManager> icon;
  view::Label nameLabel;
  view::Sprite statusIconSprite;
  view::Label statusLabel;
  std::vector<view::Object> abilityObjects;  // each a label, with a child "Sprite(Background)"

  armoury::Arm item() const { return item_; }
  void SetItem(armoury::Arm item);

  void OnLateFrame() override;

  static void Register();

 private:
  armoury::Arm item_;
  bool dirty = true;
};
