#pragma once

#include <vector>

#include "dungeon/paths/IScopePathFinder.h"
#include "dungeon/specials/SkillJson.h"
#include "foundation/json/JsonFwd.h"

// An empty room without walls, in which the dungeon's own search shows how far a skill reaches.
class ScopeMap : public RogueLib::IScopePathFinder {
 public:
  using POINT = RogueLib::POINT;
  using Stepable = RogueLib::PathFinder::Stepable;

  // The cells that it covers when its user faces north, counted from the user, east and north
  // positive. None for a skill that needs a real floor.
  static std::vector<POINT> Preview(const RogueLib::SharedJson& skill);

  ScopeMap(int width, int height) : Width(width), Height(height) {}

  const int Width, Height;

  bool Available(POINT p) const { return p.x >= 0 && p.x < Width && p.y >= 0 && p.y < Height; }
  Stepable StepThrowableNow() const override { return StepFlyable(); }
  Stepable StepThrowable() const override { return StepFlyable(); }
  Stepable StepFlyable() const override;
  bool FloorIsAisle(POINT) const override { return false; }
  bool FloorIsFlyable(POINT p) const override { return Available(p); }
  bool FloorIsAnywhere(POINT p) const override { return Available(p); }
  bool FloorIsRoom(POINT p) const override { return Available(p); }
  RogueLib::PathFinder& GetPathFinder() override { return pathFinder_; }

 private:
  RogueLib::PathFinder pathFinder_;
};
