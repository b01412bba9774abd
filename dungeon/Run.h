#pragma once

// The run by short names, for all rules and for the scene:
//
//   run::Player().hitPoint = run::Dice().RangeInt(1, 10);
//   if (run::EnemyOn(cell)) Say(Message::CannotStandThere);
//
// They throw while there is no engine.

#include "dungeon/core/commands/CommandHelper.h"
#include "dungeon/core/run/Battle.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "dungeon/core/run/RogueEngine.h"
#include "dungeon/core/run/RunPort.h"
#include "dungeon/enemy/EnemyManager.h"
#include "dungeon/map/MapManager.h"
#include "dungeon/player/PlayerManager.h"

namespace run {

// --- In the dungeon and in a party battle ---

inline RogueLib::PartyBattle* Party() { return RogueLib::Battle::Current().AsPartyBattle(); }
inline bool InDungeon() { return Party() == nullptr; }

inline RogueLib::MapManager& Map() { return RogueLib::MapManager::Instance(); }
inline RogueLib::MAP::FLOOR& Cell(RogueLib::POINT cell) { return Map().mapArray[cell]; }
inline RogueLib::Random::RandomXS& Dice() { return RogueLib::RogueDataManager::Random(); }
inline RogueLib::RunPort& Scene() { return Port<RogueLib::RunPort>::Get(); }

// Both answer none for a number whose slot is empty.
inline RogueLib::EnemyRoster& Roster() { return RogueLib::EnemyRoster::Current(); }
inline RogueLib::EnemyClass* Enemy(int enemyNo) {
  RogueLib::EnemyClass* enemy = Roster().Find(enemyNo);
  return enemy && enemy->excelId != 0 ? enemy : nullptr;
}
inline RogueLib::EnemyClass* EnemyOn(RogueLib::POINT cell) { return Enemy(Cell(cell).enemyNo); }

// --- In the dungeon only: in a party battle every character is an enemy ---

inline RogueLib::RogueEngine& Engine() { return RogueLib::RogueEngine::Instance(); }
inline RogueLib::PlayerManager& PlayerSide() { return RogueLib::PlayerManager::Instance(); }
inline RogueLib::PlayerClass& Player() { return PlayerSide().playerClass; }
inline RogueLib::MAP::FLOOR& Underfoot() { return Cell(Player().position); }

}  // namespace run
