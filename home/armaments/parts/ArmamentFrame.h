#pragma once

#include "home/armaments/parts/ArmamentIconManager.h"
#include "services/screens/FrameWindowBase.h"

// The base of the frames about one armament: they show its icon, name and strength.
class ArmamentFrame : public FrameWindowBase {
 public:
  engine::Ref<ArmamentIconManager> icon;
  view::Label nameLabel, statusLabel;

  static void Register();

 protected:
  // The frame's parameter, or else the owned armament that "id" in its address names.
  void TakeItem(const FrameOption& opt);
  bool DrawItem();  // false when there is none

  armoury::Arm item;  // while there is none, the frame's buttons do nothing

 private:
  view::Sprite statusIcon;
};
