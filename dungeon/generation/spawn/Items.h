#pragma once

namespace RogueLib::MAP::Spawn {

// Puts the items of a new floor on its item points, by the stage's item set and the player's rates.
class Items {
 public:
  static void generate();
};

}  // namespace RogueLib::MAP::Spawn
