#pragma once

namespace RogueLib::MAP::Spawn {

// Chooses the floor's startPoint: the forced one, else one in a room without a goal, else any.
class Player {
 public:
  static void generate();
};

}  // namespace RogueLib::MAP::Spawn
