/*
 * Remembers cells of the floor: destinations, choices and two lists of doors. The first two serve
 * as stacks, where the last cell pushed is the first taken, while the doors are only added to
 * here. No push adds a cell that its list already holds.
 */
#include <algorithm>

#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"

namespace {

using RogueLib::POINT;

void Remember(GameManager::Cells& cells, POINT cell) {
  // A known cell keeps its place and does not move to the top: after A, B, A the top is still B.
  if (std::ranges::count(cells, cell) == 0) cells.push_back(cell);
}

void RememberIfWalkable(GameManager::Cells& cells, POINT cell) {
  if (run::Cell(cell).isWalkBit) Remember(cells, cell);
}

std::optional<POINT> Top(const GameManager::Cells& stack) {
  return stack.empty() ? std::nullopt : std::optional(stack.back());
}

// An empty stack gives no value and stays as it is.
std::optional<POINT> TakeTop(GameManager::Cells& stack) {
  const std::optional<POINT> top = Top(stack);
  if (top) stack.pop_back();
  return top;
}

}  // namespace

void GameManager::PushDestPosition(int x, int y) { Remember(listSelectPoint, {x, y}); }

void GameManager::PushDestPosition2(int x, int y) { RememberIfWalkable(listSelectPoint, {x, y}); }

std::optional<POINT> GameManager::PopDestPosition() { return TakeTop(listSelectPoint); }

std::optional<POINT> GameManager::PeekDestPosition() const { return Top(listSelectPoint); }

void GameManager::PushChoicePosition(int x, int y) { Remember(listChoicePoint, {x, y}); }

void GameManager::PushChoicePosition2(int x, int y) { RememberIfWalkable(listChoicePoint, {x, y}); }

std::optional<POINT> GameManager::PopChoicePosition() { return TakeTop(listChoicePoint); }

std::optional<POINT> GameManager::PeekChoicePosition() const { return Top(listChoicePoint); }

GameManager::Cells GameManager::listChoicePointArray() const {
  // Reversed, so that the first entry is the one PopChoicePosition would take next.
  return {listChoicePoint.rbegin(), listChoicePoint.rend()};
}

void GameManager::PushGoneDoors(int x, int y) { Remember(listGoneDoors, {x, y}); }

void GameManager::PushDoneDoors(int x, int y) { Remember(listDoneDoors, {x, y}); }

void GameManager::SetNewRoomDoors() {
  // The last new door ends on top.
  for (const POINT door : GetInRoomNewDoorsByDoneDoors()) Remember(listChoicePoint, door);
}
