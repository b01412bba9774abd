#pragma once

#include "foundation/ports/Port.h"

// What figures ask of the scene of a party battle: Port<PartyGaugePort>::Get().
class PartyGaugePort {
 public:
  virtual ~PartyGaugePort() = default;

  virtual int BossEnemyNo() { return 0; }  // whose hit points the parts of a split boss share
  virtual void ShowPartyHitPoint(int /*partyNo*/, int /*hitPoint*/) {}
  virtual bool IsSoloDuelPlay() { return false; }  // in the tower, sparks are larger
};
