#pragma once

#include <vector>

#include "home/armaments/parts/ArmamentSlotsFrame.h"
#include "home/vorns/cells/VornButtonManager.h"

// The frame "ArmamentMerge?id=…": raises the abilities of an armament with up to five vorns from
// the box, and shows the chance of each slot beforehand.
class ArmamentMergeManager : public ArmamentSlotsFrame {
 public:
  std::vector<engine::Ref<VornButtonManager>> mergeIcons;

  void Redraw();
  void OnAbilityTargetClick();  // chooses the vorns
  void OnAbilityMergeClick();

  WindowManager::Step OnFrameStart(std::shared_ptr<FrameOption> opt) override;

  static void Register();

 private:
  engine::SceneObject& CreateAbilityInfo(const Ability& ability, size_t index, float chance);
  void Merge();
  void RemoveAbility(int32_t slot) override;

  view::Vorns mergeVorns;
};
