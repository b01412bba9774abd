/*
 * Runs the dungeon's scope search in an empty 9 by 9 grid and returns the cells found as offsets
 * from the user in its middle; a PLAYER scope or a search that throws engine::Error gives none.
 */
#include "home/vorns/detail/ScopeMap.h"

#include "dungeon/specials/SpecialScope.h"
#include "engine/system/Error.h"

ScopeMap::Stepable ScopeMap::StepFlyable() const {
  return [this](POINT, POINT to) { return Available(to) ? 1 : RogueLib::PathFinder::kBlocked; };
}

std::vector<RogueLib::POINT> ScopeMap::Preview(const RogueLib::SharedJson& skill) {
  constexpr int kReach = 4;
  ScopeMap room(2 * kReach + 1, 2 * kReach + 1);
  std::vector<POINT> offsets;
  try {
    RogueLib::SpecialScope scope(room, skill, RogueLib::SpecialScope::TargetType::BOTH);
    scope.FindTargets({kReach, kReach}, RogueLib::DIRECTION::NORTH);
    if (scope.Scope == RogueLib::SpecialScope::ScopeType::PLAYER) return {};
    for (const POINT& cell : scope.Path) {
      // Grid y grows southwards, hence the flip: cell {5, 2} becomes {1, 2}.
      if (room.Available(cell)) offsets.push_back({cell.x - kReach, kReach - cell.y});
    }
  } catch (const engine::Error&) {
    return {};
  }
  return offsets;
}
