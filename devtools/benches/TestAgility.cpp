/*
 * Plays rounds between one player and one enemy to show how agility becomes actions. OnStart sets
 * up both characters, binds them to their monitors and calls TurnStart, which hands out actions
 * once both sides have none left. A button of the side whose turn it is ends in Spend, which takes
 * one action and passes the turn on or starts the next round. The two turn flags are the state
 * shared with the monitors, which let a press through only for the side that is flagged.
 */
#include "devtools/benches/TestAgility.h"

#include <algorithm>

#include "devtools/benches/CharacterMonitor.h"
#include "dungeon/core/run/RogueEngine.h"
#include "dungeon/enemy/EnemyClass.h"
#include "dungeon/map/MapManager.h"
#include "dungeon/player/PlayerClass.h"
#include "dungeon/save/LoadSaveManager.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "masterdata/formats/ExcelDataManager.h"

using RogueLib::CharacterData;

namespace {

// Counts down the running effects by one round. When a Digestion call returns false, the agility
// carried over in agilityCounter is dropped as well, so the next round starts from zero.
void WearOff(CharacterData& character) {
  if (character.hasteRateCount != 0 && !character.DigestionHaste()) character.agilityCounter = 0;
  if (character.slowRateCount != 0 && !character.DigestionSlow()) character.agilityCounter = 0;
}

void GainActions(CharacterData& character) {
  // Equal flags mean neither effect or both, and both cancel out to 100 percent. Haste alone
  // doubles the agility that counts, slowness alone halves it.
  const int percent = character.IsHaste() == character.IsSlow() ? 100
                      : character.IsHaste()                     ? 200
                                                                : 50;
  character.CalculateTurnCount(RogueLib::Calculation::CalcPercent(character.agility, percent));
}

void ChangeSpeed(CharacterData& character, bool isHaste, int turns) {
  character.RetryTurn(isHaste);
  isHaste ? character.UpdateHaste(turns) : character.UpdateSlow(turns);
}

}  // namespace

TestAgility::TestAgility()
    : playerClass(std::make_unique<RogueLib::PlayerClass>()),
      enemyClass(std::make_unique<RogueLib::EnemyClass>()) {}

TestAgility::~TestAgility() = default;

void TestAgility::OnStart() {
  engine::Log::Write("データバインド完了");
  rules_ = std::make_unique<RogueLib::RogueEngine>(Owner().GetOrAdd<RogueLib::MapManager>(),
                                                   Owner().GetOrAdd<RogueLib::LoadSaveManager>());
  playerClass->Reset();
  enemyClass->SetEnemyCommonProcessing(ExcelDataManager::Instance()->GetEnemyData(enemyId), {},
                                       true, true);
  // From here on the monitors have something to show; their OnFrame returns early without a
  // character.
  playerInfo->character = playerClass.get();
  enemyInfo->character = enemyClass.get();
  TurnStart();
  IsExecutionReadyFlag = true;
}

void TestAgility::TurnStart() {
  // A side with actions left keeps the round open, so nobody gains new ones before both counters
  // are at 0.
  if (playerClass->turnCounter == 0 && enemyClass->turnCounter == 0) {
    TurnStartPlayer();
    TurnStartEnemy();
  }
  if (!GiveTurnTo(*playerClass)) GiveTurnTo(*enemyClass);
}

void TestAgility::TurnStartPlayer() {
  RogueLib::PlayerClass& player = *playerClass;
  if (!player.IsCompulsionTurnRecovery) WearOff(player);
  GainActions(player);
  // Reads the flag and clears it in one step, so the recovery counts for one round only. In that
  // round the effects do not wear off, the player gets at least one action and no agility is
  // carried over.
  if (std::exchange(player.IsCompulsionTurnRecovery, false)) {
    player.turnCounter = std::max(player.turnCounter, 1);
    player.agilityCounter = 0;
  }
}

void TestAgility::TurnStartEnemy() {
  WearOff(*enemyClass);
  GainActions(*enemyClass);
}

bool TestAgility::GiveTurnTo(const CharacterData& character) {
  if (character.turnCounter < 1) return false;
  // Compares addresses, so the argument must be one of the bench's own two characters, not a copy.
  IsPlayerTurn = &character == playerClass.get();
  IsEnemyTurn = !IsPlayerTurn;
  return true;
}

void TestAgility::Spend(CharacterData& actor, const CharacterData& other) {
  // The floor at 0 matters when a round gave nobody an action: the flagged side can still press,
  // its counter stays at 0, and TurnStart runs again.
  actor.turnCounter = std::max(actor.turnCounter - 1, 0);
  // The other side is asked first, so turns alternate while both have actions. With 2 for the
  // player and 1 for the enemy the order is player, enemy, player, then a new round.
  if (!GiveTurnTo(other) && !GiveTurnTo(actor)) TurnStart();
}

void TestAgility::OnTurnPlayer() { Spend(*playerClass, *enemyClass); }
void TestAgility::OnTurnEnemy() { Spend(*enemyClass, *playerClass); }

void TestAgility::OnHastePlayerToEnemy() {
  // The effect is laid on before the action is spent, because spending may start a new round,
  // which must already count with the changed speed.
  ChangeSpeed(*enemyClass, true, 10);
  OnTurnPlayer();
}

void TestAgility::OnSlowPlayerToEnemy() {
  ChangeSpeed(*enemyClass, false, 10);
  OnTurnPlayer();
}

void TestAgility::OnHasteEnemyToPlayer() {
  ChangeSpeed(*playerClass, true, 5);
  OnTurnEnemy();
}

void TestAgility::OnSlowEnemyToPlayer() {
  ChangeSpeed(*playerClass, false, 5);
  OnTurnEnemy();
}

void TestAgility::Register() {
  engine::Registry::Class<TestAgility, engine::Component>("TestAgility")
      .Fields<&TestAgility::playerInfo, &TestAgility::enemyInfo, &TestAgility::enemyId,
              &TestAgility::IsPlayerTurn, &TestAgility::IsEnemyTurn>();
}
