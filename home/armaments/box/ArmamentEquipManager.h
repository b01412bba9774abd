#pragma once

#include "home/armaments/parts/ArmamentDescManager.h"
#include "home/armaments/parts/PlayerFigureManager.h"
#include "services/screens/FrameWindowBase.h"

// The frame "ArmamentEquip": the equip sets, one at a time. Changes go into the account at once,
// and to the server when the frame is left; the set that is shown then is the current one.
class ArmamentEquipManager : public FrameWindowBase {
 public:
  using Step = WindowManager::Step;

  engine::Ref<PlayerFigureManager> player;
  engine::Ref<ArmamentDescManager> Desc0, Desc1;  // weapon and shield
  view::Label currentSetLabel, currentSetLabelShadow;

  void Redraw();

  void OnEquipClick();
  void OnReleaseClick();
  void OnLeftClick() { StepSet(kSets - 1); }
  void OnRightClick() { StepSet(1); }

  Step OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  Step OnFrameActivate() override;
  Step OnFrameFinish() override;

  static void Register();

 private:
  static constexpr int32_t kSets = 5;

  void Equip(int32_t slot, int64_t id);
  void StepSet(int32_t steps);

  bool changed = false;
};
