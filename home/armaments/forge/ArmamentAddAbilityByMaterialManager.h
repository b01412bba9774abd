#pragma once

#include "home/armaments/forge/AddAbilityFrame.h"

// The frame "ArmamentAddAbilityByMaterial": a gem gives the ability inside it, without fail.
class ArmamentAddAbilityByMaterialManager : public AddAbilityFrame {
 public:
  engine::Ref<ArmamentIconManager> mergeIcon;
  view::Object successRateLabel, invalidLabel;  // the gem fits, or does not

  void Redraw();
  bool IsAvailable(const Armament& gem) const;  // the armament has no ability of its type
  void OnAbilityBaseClick();                    // chooses the gem
  void OnAbilityMergeClick();

  WindowManager::Step OnFrameStart(std::shared_ptr<FrameOption> opt) override;

  static void Register();

 private:
  armoury::Arm mergeBall;  // the gem
};
