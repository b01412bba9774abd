#pragma once

#include <memory>
#include <vector>

#include "services/scripted/LuaFrameWindow.h"

namespace engine {
class Label;
class ProgressBar;
}  // namespace engine
class MonsterVorn;

// The frame in which a bursted vorn is given up for another one that the player owns. It leads
// through the choice; its script makes the change.
class RuzududVornChangeManager : public LuaFrameWindow {
 public:
  using Vorn = std::shared_ptr<MonsterVorn>;

  std::vector<engine::Ref<engine::SceneObject>> vornButtons;  // named "…:1" to "…:3"
  std::vector<engine::Ref<engine::ProgressBar>> gauges;
  engine::Ref<engine::Label> hpLabel, attackLabel, defenseLabel;
  engine::Ref<engine::Label> hpAdjustLabel, attackAdjustLabel, defenseAdjustLabel;
  engine::Ref<engine::Label> messageLabel, titleLabel, titleShadowLabel;  // for the script

  bool SacrificeDone = false;  // the player has chosen
  int ChangeIndex = 0;
  Vorn ChangeVorn;  // until the script has put it into that slot

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;

  void OnVornClick();
  void OnCloseClick() { WindowManager::PopFrame(); }
  void SacrificeVorn(int num, Vorn vorn);
  void Redraw();

  static void Register();

 private:
  void OpenList(int slot);
  void Confirm(int slot, const Vorn& picked);
  void Choose(int slot, const Vorn& picked);

  bool isSacrificing_ = false;
};
