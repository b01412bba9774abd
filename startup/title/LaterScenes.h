#pragma once

#include "foundation/json/JsonFwd.h"
#include "foundation/ports/Port.h"

// What the title prepares for the scenes that come after it.
class LaterScenes {
 public:
  virtual ~LaterScenes() = default;

  // Loads the figure that all enemies on the screen are copies of.
  virtual void LoadEnemyTemplate() {}
  // The next party battle goes on with this run of the tower, a "solo_duel" of the server.
  virtual void ResumeTower(const Json& /*towerRun*/) {}
  // The next party battle is one that a developer has put together, a "history" of the server.
  virtual void PrepareDebugBattle(const Json& /*history*/) {}
};
