#pragma once

namespace RogueLib {

class EnemyClass;

// The player's ways out of a blow that would land: his vorns' protections, his shield, and the
// passive skills that act when he is nearly dead.
class Evasion {
 public:
  static bool Avoids(const EnemyClass& attacker, bool isSecondBlow);  // draws
};

}  // namespace RogueLib
