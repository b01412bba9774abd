#pragma once

#include <deque>

#include "dungeon/core/commands/CommandData.h"

namespace RogueLib {

// What is still to be shown. One queue for the dungeon and for party battles.
class CommandQueueManager {
 public:
  static CommandQueueManager& Instance();

  std::deque<COMMAND::DATA> commandQueue;

  void ClearCommandQueue() { commandQueue = {}; }
  std::deque<COMMAND::DATA> TakeAll();  // the scene, after each update
};

}  // namespace RogueLib
