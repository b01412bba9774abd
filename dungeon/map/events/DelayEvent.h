#pragma once

#include <string>

#include "dungeon/core/grid/POINT.h"

namespace RogueLib::MAP::DELAYEVENT {

// One key of an event command that waits for its time. Saved with the run.
struct DelayEvent {
  float delayTime = 0;      // seconds left
  std::string function;     // the name of its handler: "EventCommandChangeBase"
  std::string param;        // the key's value
  POINT point;              // the command's cell, for handlers that need one
  bool deleteFlag = false;  // it has run
};

}  // namespace RogueLib::MAP::DELAYEVENT
