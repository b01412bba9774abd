#pragma once

namespace RogueLib::MAP::Spawn {

// Turns the event points of a new floor into commands on cells and into triggers.
class Events {
 public:
  static void generate();
};

}  // namespace RogueLib::MAP::Spawn
