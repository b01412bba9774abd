#pragma once

namespace RogueLib::MAP::Spawn {

// Puts the traps of a new floor on its trap points: those that rooms name, then some by lot.
class Traps {
 public:
  // Points below this name a list of the trap set; from here on, 10 plus the id of a trap.
  static constexpr int TRAP_START = 11;

  static void generate();
};

}  // namespace RogueLib::MAP::Spawn
