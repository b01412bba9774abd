#pragma once

#include "dungeon/paths/PathFinder.h"

namespace RogueLib {

// A board on which the reach of a skill is measured: the floor, or the small one of a preview.
class IScopePathFinder {
 public:
  virtual ~IScopePathFinder() = default;

  virtual PathFinder::Stepable StepThrowableNow() const = 0;  // characters block
  virtual PathFinder::Stepable StepThrowable() const = 0;
  virtual PathFinder::Stepable StepFlyable() const = 0;  // cuts no corners

  // All false off the board.
  virtual bool FloorIsAisle(POINT p) const = 0;
  virtual bool FloorIsFlyable(POINT p) const = 0;
  virtual bool FloorIsAnywhere(POINT p) const = 0;
  virtual bool FloorIsRoom(POINT p) const = 0;

  virtual PathFinder& GetPathFinder() = 0;
};

}  // namespace RogueLib
