// A walk is a row of emulated keys, which the decision takes one by one as if they were pressed.
// So it obeys every rule of a step by hand, and ends when the row is emptied.

#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeon/player/Tools.h"
#include "dungeon/player/turn/RoutePlanner.h"

namespace RogueLib {
namespace {

// Whether there is a way to look for. A confused player takes one step, anywhere, instead.
bool SetsOutFor(const POINT& target) {
  if (run::Player().IsConfuse()) {
    InputManager::Instance().AddEmurate(InputManager::kDash);
    return false;
  }
  return target != run::Player().position && run::Map().FloorIsWalkable(target);
}

}  // namespace

std::vector<POINT> PlayerManager::setAutoNearMove(int x, int y) {
  if (!SetsOutFor({x, y})) return {};
  return setAutoMove(routes_->Near(playerClass.position, {x, y}));
}

std::vector<POINT> PlayerManager::setAutoFarMove(int x, int y) {
  if (!SetsOutFor({x, y})) return {};
  return setAutoMove(routes_->Far(playerClass.position, {x, y}));
}

std::vector<POINT> PlayerManager::setAutoMove(const std::vector<POINT>& path) {
  POINT from = playerClass.position;
  for (const POINT& cell : path) {
    const int key = InputManager::MoveBits(DirectionHelper::CalcAdjoinDirection(from, cell));
    if (key != 0) InputManager::Instance().AddEmurate(key);
    from = cell;
  }
  return path;
}

void PlayerManager::setAutoAttack(DIRECTION direction) {
  InputManager& input = InputManager::Instance();
  if (const int key = InputManager::MoveBits(direction))
    input.AddEmurate(InputManager::kTurn | key);
  input.AddEmurate(InputManager::kAttack);
}

bool PlayerManager::checkReadyAutoMove(const POINT& point, int dx, int dy) const {
  const DIRECTION direction = DirectionHelper::CalcAdjoinDirection(dx, dy);
  if (direction == DIRECTION::NONE || dx == 0 || dy == 0 || !point.InMapArray()) return true;
  if (run::Cell(point).walkMoveBit & ToBit(direction)) return true;
  const EnemyClass* enemy = run::EnemyOn(point + direction);
  return !enemy || enemy->IsHiddenAsGold();
}

void PlayerManager::StopDashMode() { InputManager::Instance().ClearEmurate(); }

}  // namespace RogueLib
