#pragma once

#include <cstdint>

#include "foundation/ports/Port.h"

namespace RoguePVP {

// What a party asks of its scene and of the record of a run through the tower:
// Port<PartyBattlePort>::Get(). No battle depends on the answers.
class PartyBattlePort {
 public:
  virtual ~PartyBattlePort() = default;

  // What the member's figure shows, which follows the hits one by one.
  virtual int ShownHitPoint(int /*enemyNo*/, int hitPoint) { return hitPoint; }

  // Items are used before a stage is set up, so what they give must be noted for the set-up.
  virtual void BoostAttack(int64_t /*vornId*/, int /*attack*/) {}
  virtual void BoostDefense(int64_t /*vornId*/, int /*defense*/) {}
  virtual int AssistGauge() { return 0; }
  virtual void SetAssistGauge(int /*gauge*/) {}
};

}  // namespace RoguePVP
