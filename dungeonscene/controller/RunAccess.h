#pragma once

// The run, as the controller's files reach it. All of these throw while there is no engine.

#include <memory>
#include <string>

#include "dungeon/core/run/RogueEngine.h"
#include "dungeon/enemy/EnemyManager.h"
#include "dungeon/map/MapManager.h"
#include "dungeon/player/PlayerManager.h"

class GameManager;
namespace Master {
class DungeonData;
class Item;
}  // namespace Master

namespace run {

inline RogueLib::RogueEngine& Engine() { return RogueLib::RogueEngine::Instance(); }
inline RogueLib::PlayerManager& PlayerSide() { return RogueLib::PlayerManager::Instance(); }
inline RogueLib::PlayerClass& Player() { return PlayerSide().playerClass; }
inline RogueLib::MapManager& Map() { return RogueLib::MapManager::Instance(); }
inline const RogueLib::MAP::FLOOR& Underfoot() { return Map().mapArray[Player().position]; }

// These three also serve a party battle.
inline RogueLib::EnemyRoster& Roster() { return RogueLib::EnemyRoster::Current(); }
inline RogueLib::EnemyClass* Enemy(int enemyNo) { return Roster().Find(enemyNo); }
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

void Save();         // unless a tutorial runs
void DiscardSave();  // for good: a pause writes no new one

}  // namespace run
