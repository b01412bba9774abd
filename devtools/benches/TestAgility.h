#pragma once

// The scene "TestAgility": a fresh player against one enemy, a press for each action, to watch
// speed points turn into actions under haste and slowness.

#include <memory>

#include "foundation/scene/Singletons.h"

class CharacterMonitor;
namespace RogueLib {
class CharacterData;
class EnemyClass;
class PlayerClass;
class RogueEngine;
}  // namespace RogueLib

class TestAgility : public SoleComponent<TestAgility> {
 public:
  TestAgility();
  ~TestAgility() override;

  engine::Ref<CharacterMonitor> playerInfo, enemyInfo;
  int enemyId = 1;
  bool IsExecutionReadyFlag = false;  // the two are there
  bool IsPlayerTurn = false;
  bool IsEnemyTurn = false;

  void TurnStart();  // when nobody gets an action, the turn stays whose it was
  void TurnStartPlayer();
  void TurnStartEnemy();

  // Each spends an action.
  void OnTurnPlayer();
  void OnTurnEnemy();
  void OnHastePlayerToEnemy();
  void OnSlowPlayerToEnemy();
  void OnHasteEnemyToPlayer();
  void OnSlowEnemyToPlayer();

  void OnStart() override;

  static void Register();

 private:
  bool GiveTurnTo(const RogueLib::CharacterData& character);  // if it has an action
  void Spend(RogueLib::CharacterData& actor, const RogueLib::CharacterData& other);

  std::unique_ptr<RogueLib::RogueEngine> rules_;  // an enemy is set up by those of a battle
  std::unique_ptr<RogueLib::PlayerClass> playerClass;
  std::unique_ptr<RogueLib::EnemyClass> enemyClass;
};
