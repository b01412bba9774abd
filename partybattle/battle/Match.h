#pragma once

#include <array>
#include <memory>
#include <vector>

#include "partybattle/battle/tower/TowerStatuses.h"

class MonsterVorn;

namespace RogueLib {
class PVPEngine;
}

namespace RoguePVP {

// All from which one battle follows, and the order in which the engine must be told: a stored
// battle is the same one again only when every pass is set up alike.
struct Match {
  using Vorns = std::vector<std::shared_ptr<MonsterVorn>>;  // empty places are passed over

  int stageId = 0;
  int seed = 0;
  int maxTurn = 30;
  std::array<Vorns, 2> parties;  // the first vorn of each leads it

  // In the tower the second party is the stage's own.
  bool isTower = false;
  Vorns friends;
  TowerStatuses carried;

  bool SetUp(RogueLib::PVPEngine& engine) const;  // false when the stage cannot be built or taken

  // The steps of that after CreateStage, for a scene that makes its figures in between.
  void SetRule(RogueLib::PVPEngine& engine) const;
  void AddParties(RogueLib::PVPEngine& engine) const;
  void Begin(RogueLib::PVPEngine& engine) const;  // after SetTakeField
};

}  // namespace RoguePVP
