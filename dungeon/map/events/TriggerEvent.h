#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/grid/POINT.h"

namespace RogueLib::MAP::TRIGGEREVENT {

enum class TYPE : uint8_t {
  NONE = 0,
  ENEMY_DEAD = 1,         // one of the enemies in targetId dies
  CLEARANCE_ROOM = 3,     // an enemy dies, and none lives in the room of `point`
  EVENT_HOOK_ROOM = 129,  // the player is in the room; fires once
};

// An event command that waits for something else than a step onto its cell. Saved with the run.
struct TriggerEvent {
  std::vector<int> targetId;  // ids of enemy rows; 0 stands for every boss
  std::string command;        // JSON; of a room hook, the number of the room
  std::string goalCommand;    // what "createGoal" puts on `point`
  POINT point;
  TYPE triggerType = TYPE::NONE;
  uint8_t isActiveBit = 0;

  // The ids as "12,0". Setting throws engine::Error when one is no number.
  std::string TargetId() const;
  void SetTargetId(std::string_view text);

  bool FindTargetId(int id) const;
};

}  // namespace RogueLib::MAP::TRIGGEREVENT
