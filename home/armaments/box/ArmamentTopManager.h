#pragma once

// This folder has the screens of what the player owns. "ArmamentTop" is their hub: the hero in the
// current equip set, and a button for each of the others.

#include "home/armaments/parts/PlayerFigureManager.h"
#include "services/screens/FrameWindowBase.h"

class ArmamentTopManager : public FrameWindowBase {
 public:
  using Step = WindowManager::Step;

  engine::Ref<PlayerFigureManager> player;

  void Redraw() { player->WearCurrentSet(); }

  void OnEquipClick();
  void OnListClick();
  void OnMergeClick();
  void OnMergeAbilityClick();
  void OnSellClick();
  void OnLeftClick();  // these two only sound
  void OnRightClick() { OnLeftClick(); }
  void OnSwitchToVornClick();

  Step OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  Step OnFrameActivate() override;

  static void Register();
};
