#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Label.h"
#include "services/icons/EnemyFigureManager.h"

// Shows one of the vorns while the next scene loads. A script chooses it; nothing shows when the
// player has none of the chosen pictures yet.
class EyeCatchVorn : public engine::Component {
 public:
  engine::Ref<EnemyFigureManager> enemyFigure;
  engine::Ref<engine::Label> nameLabel;
  engine::Ref<engine::SceneObject> Container;  // of both; hidden at first
  int enemyNo = 0;

  engine::Routine OnStartRoutine() override;

  static void Register();
};
