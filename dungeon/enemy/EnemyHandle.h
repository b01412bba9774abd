#pragma once

namespace RogueLib {

class EnemyClass;

// One enemy, for whoever must find it again after something else has acted: the slot of a dead
// enemy can be given to a new one at once.
struct EnemyHandle {
  int enemyNo = 0;
  int life = 0;

  EnemyClass* Get() const;    // dead or alive; none once its slot has been emptied or reused
  EnemyClass* Alive() const;  // none as well when it is dead
};

}  // namespace RogueLib
