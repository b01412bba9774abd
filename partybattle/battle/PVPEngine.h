#pragma once

// A battle between two parties of vorns, fought by the rules of the dungeon: every member is an
// enemy, and the one that the acting member has chosen plays the player. Nobody steers it, so the
// same stage, seed, parties and settings give the same battle wherever it is fought; only the fever
// of the tower's over-kill turn is left to chance.
//
//   PVPEngine engine(map);
//   match.SetUp(engine);  // Match.h has the order of the set-up calls
//   engine.FightOut();    // or UpdateFrame, whenever its commands have been shown
//
// The scene fights a battle once for its result, and then sets it up again to show it. The engine
// never draws or waits, and keeps nothing of one pass for the next.

#include <memory>
#include <vector>

#include "dungeon/core/run/Battle.h"
#include "partybattle/battle/members/PVPEnemyManager.h"
#include "partybattle/battle/members/PVPPlayerManager.h"
#include "partybattle/battle/parties/Characters.h"
#include "partybattle/battle/parties/Partys.h"
#include "partybattle/battle/parties/Rule.h"
#include "partybattle/battle/tower/TowerStatuses.h"

namespace RogueLib {

class PVPEngine final : public PartyBattle {
 public:
  explicit PVPEngine(MapManager& map);
  ~PVPEngine() override;

  static PVPEngine& Instance();  // the newest; throws while there is none
  static bool HasInstance();

  const std::unique_ptr<PVPEnemyManager> enemyManager;
  const std::unique_ptr<PVPPlayerManager> playerManager;
  std::unique_ptr<RoguePVP::Rule> rule;  // these three are new after each Reset
  std::unique_ptr<RoguePVP::Partys> partys;
  std::unique_ptr<RoguePVP::Characters> characters;

  bool IsCoverParty = false;  // a stage of the tower
  bool IsFirstTurn = false;
  int UsedCandy = 0;  // percent more fever. Items raise it before the set-up, which leaves it alone

  // --- set-up, in this order (PVPEngineSetUp.cpp) ---
  void Reset();
  void ResetGame();
  void ResetDungeon() { SeedGame(); }
  bool CreateStage(STRUCT::STAGE stage);
  void SetRule(RoguePVP::Rule::BATTLETYPE battleType, RoguePVP::Rule::TURNTYPE turnType,
               int maxTurn);
  // None, or false, for a seventh party.
  RoguePVP::Character* SetCharacter(int partyNo, std::shared_ptr<MonsterVorn> vorn, bool isLeader);
  bool SetCoverCharacter(int partyNo, std::shared_ptr<MonsterVorn> vorn);
  void SetFormation(int partyNo, RoguePVP::FORMATION::TYPE type);
  void OverKillReset();
  bool SetTakeField(const std::vector<int>& partyNos);

  // What the members start with beyond their own strength (PVPEngineSouls.cpp).
  void UnificationRule(bool isSoloDuel);
  void UseBootSkill(bool isSoloDuel);
  void FriendBoost(bool isSoloDuel);

  void StartRule();
  void StartStage();

  // --- the battle (PVPEngine.cpp). Message::BattleEnded is its last command ---
  void UpdateFrame();
  void FightOut();  // to the end; nothing is left to show
  bool IsOver() const;
  void SendPhaseStart();
  void SendNewTurnStart();
  void SendOverKillTurnStart();
  void ResetInputWait() {}  // it waits for neither
  void RemoveEventWait() {}

  // --- from one stage of the tower to the next (tower/CarryOver.cpp) ---
  RoguePVP::TowerStatuses PushInfo() const;
  void ResetBaseHp(std::vector<RoguePVP::VornStatusData>& vorns) const;
  void PopInfo(const RoguePVP::TowerStatuses& carried);

  // --- what the dungeon's rules ask ---
  EnemyRoster& Roster() override { return *enemyManager; }
  CharacterData& PlayerRole() override { return playerManager->playerClass(); }
  bool IsSoloDuel() const override { return IsCoverParty; }
  bool IsEndGame() const override { return rule->IsEndGame(); }
  void GenerateFixedEnemy() override { enemyManager->GenerateFixedEnemy(); }
  bool CreateMonster(const POINT& cell, const std::shared_ptr<Master::Enemy>& row) override;
  int PartyNo(int enemyNo) const override { return characters->GetPartyNo(enemyNo); }
  std::vector<EnemyClass*> FindInParty(int partyNo) const override;
  EnemyClass* FindPosition(const POINT& cell) const override;
  EnemyClass* FindEnemyFromCardId(int cardId) const override;
  bool IfDefenseCriticalHit(EnemyClass& attacker, int enemyExcelId) override;
  void KilledEnemy(int enemyNo) override;
  bool StartOverKill(EnemyClass& struck) override;
  void CountReadySkill(int enemyNo, int charge) override;
  void CopySplitAll(CharacterData& owner) override { playerManager->CopySplitAll(owner); }

  static void Register();

 private:
  // Each step sets the phase, and answers whether the update goes on.
  bool Step();
  bool PassTurnOn();
  bool BeginTurn();
  bool BeginAction();
  bool ChooseTarget();
  bool EndBattle();
  void BootCovers();

  // tower/OverKill.cpp
  void ClearOverKill();
  void DrawFever();
  void FellBoss();

  std::vector<RoguePVP::Party*> PartiesWithSouls(bool isSoloDuel) const;

  int stepCount_ = 0;
  bool isUpdating_ = false;
};

}  // namespace RogueLib
