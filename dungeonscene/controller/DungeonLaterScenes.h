#pragma once

#include "dungeonscene/figures/EnemyManager.h"
#include "startup/title/LaterScenes.h"

// What the title prepares for runs. Party battles add their side in a class derived from this one.
class DungeonLaterScenes : public LaterScenes {
 public:
  void LoadEnemyTemplate() override { EnemyManager::LoadTemplate(); }
};
