#pragma once

namespace RogueLib::MAP::Spawn {

// Puts the traps of a new floor on its trap points: those that rooms name, then some by lot.
class Traps {
 public:
  static void generate();
};

}  // namespace RogueLib::MAP::Spawn
