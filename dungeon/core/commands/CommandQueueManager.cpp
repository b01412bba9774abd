/*
 * Holds the one queue, created at first use; TakeAll leaves it empty, so commands added during
 * presentation wait for the next take.
 */
#include "dungeon/core/commands/CommandQueueManager.h"

#include <utility>

namespace RogueLib {

CommandQueueManager& CommandQueueManager::Instance() {
  static CommandQueueManager manager;
  return manager;
}

std::deque<COMMAND::DATA> CommandQueueManager::TakeAll() { return std::exchange(commandQueue, {}); }

}  // namespace RogueLib
