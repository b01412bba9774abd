#pragma once

#include <vector>

#include "home/armaments/forge/AddAbilityFrame.h"
#include "home/vorns/cells/VornButtonManager.h"

// The frame "ArmamentAddAbility": one vorn gives its ability, and up to four more raise the chance
// that it holds.
class ArmamentAddAbilityManager : public AddAbilityFrame {
 public:
  std::vector<engine::Ref<VornButtonManager>> mergeIcons;
  std::vector<view::Bar> successRateGauge;  // over each other: the chance up to each vorn
  view::Label successRateLabel;

  void Redraw();
  void OnAbilityBaseClick();    // chooses the giver
  void OnAbilityTargetClick();  // chooses the others
  void OnAbilityMergeClick();

  WindowManager::Step OnFrameStart(std::shared_ptr<FrameOption> opt) override;

  static void Register();

 private:
  void DrawGauges(const std::vector<float>& chances);
  void SetVorns(view::Vorns vorns);
  view::Vorns Helpers() const { return {mergeVorns.begin() + 1, mergeVorns.end()}; }

  view::Vorns mergeVorns;  // the giver is the first
};
