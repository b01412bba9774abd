#pragma once

#include "dungeonscene/effects/parts/Projectiles.h"

// The trail of the hero's sword: it shows once, a moment after it has been told where.
class EffectAttackManager : public engine::Component {
 public:
  // For east and west, for north and south, and for the diagonals.
  std::vector<engine::Ref<engine::SceneObject>> effectAttack;
  ByDirection adjust_pos, adjust_rot, adjust_scale;  // without a scale it keeps its size
  float playEffectDelay = 0;

  void SetDirection(RogueLib::DIRECTION direction);
  void setParameter(int mode, int no);

  void OnFrame() override;

  static void Register();

 private:
  int playEffect = -1;
  int rot_no = 0;
  float playEffectStartTime = 0;
};
