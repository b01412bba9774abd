#pragma once

namespace RogueLib::MAP::Spawn {

// Chooses the startPoint of a party battle, where the camera looks: the forced one, or (0, 0).
class PlayerCamera {
 public:
  static void generate();
};

}  // namespace RogueLib::MAP::Spawn
