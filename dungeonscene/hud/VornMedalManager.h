#pragma once

#include <array>
#include <vector>

#include "foundation/scene/Singletons.h"

class VornMedalSprite;

// A medal for each of the hero's vorns: how near it is to its burst, and when its skill is ready.
class VornMedalManager : public ScnSingleton<VornMedalManager> {
 public:
  std::vector<engine::Ref<VornMedalSprite>> spriteVorns;
  std::array<int, 5> restSkill{};  // the cooldowns that are shown
  engine::Ref<engine::SceneObject> cutinBurst;
  int pvpPartyNo = 0;  // 1 or 2: it shows that party of a party battle

  // Slots count from 0.
  void Redraw();        // the pictures
  void UpdateStatus();  // the cooldowns, over empty gauges
  void UpdateBurstPoint(bool is_update_burst);
  void UpdateVornBurstPoint(int vorn_no, int burst_point);
  void MakeCutinBurst(int vorn_no, int burst_point);

  void OnEnable() override { Redraw(); }
  void OnStart() override;
  static void Register();

 private:
  VornMedalSprite* Medal(int slot) const;
  void ShowGlow(int slot);
  void ShowSkill(int slot);
  void PopCooldown(int slot, int cooldown);
};
