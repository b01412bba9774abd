#pragma once

// What the controller asks of the run besides dungeon/Run.h.

#include <memory>
#include <string>

#include "dungeon/Run.h"

class GameManager;
namespace Master {
class DungeonData;
class Item;
}  // namespace Master

namespace run {

std::vector<RogueLib::EnemyClass*> ActingEnemies();  // in their order, the dead among them

// Row by row from the north.
template <class Visit>
void ForEachCell(Visit visit) {
  using Size = RogueLib::MAP::CONST;
  RogueLib::ForEachCell({0, 0}, {Size::MAX_WIDTH - 1, Size::MAX_HEIGHT - 1}, visit);
}

const Master::DungeonData& Dungeon(int dungeonId);  // throws without such a row
std::string DungeonName(int dungeonId);             // empty for one that no area holds
std::shared_ptr<Master::Item> ItemRow(int excelId);
std::shared_ptr<Master::Item> FloorItemRow(int itemNo);
bool IsOfKind(const Master::Item* row, std::string_view kind);  // its fitting type has that word

// The engine waits for the player, and nothing covers the map.
bool MayAct(GameManager& gm);

void DiscardSave();  // for good: a pause writes no new one

}  // namespace run
