#pragma once

namespace RogueLib::MAP::Spawn {

// Turns the event points of type "object" into the scenery of a party battle.
class Objects {
 public:
  static void generatePVP();
};

}  // namespace RogueLib::MAP::Spawn
