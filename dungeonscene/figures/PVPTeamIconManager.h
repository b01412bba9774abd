#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"

// What a member of a party battle carries: a bar of its hit points, and an aura while its skill is
// ready.
class PVPTeamIconManager : public engine::Component {
 public:
  engine::Ref<engine::ProgressBar> hpbar;
  engine::Ref<engine::Sprite> teamIcon;
  engine::Ref<engine::SceneObject> objAura;

  void SetTeam(int /*team_no*/) {}  // each team has a template of its own
  void SetHPGaugeRate(float rate) { hpbar->SetValue(rate); }
  void SetAura(bool is_active) { objAura->SetActive(is_active); }

  static void Register();
};
