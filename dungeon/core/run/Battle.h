#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "dungeon/core/grid/POINT.h"
#include "dungeon/core/run/Phase.h"
#include "dungeon/core/run/StageRecord.h"
#include "dungeon/core/run/SystemData.h"
#include "engine/object/Ref.h"

namespace Master {
class Enemy;
class StageData;
}  // namespace Master

namespace RogueLib {

class CharacterData;
class EnemyClass;
class EnemyRoster;
class MapManager;
class PartyBattle;

// The battle that is being fought: a dungeon run (RogueEngine) or a party battle (PVPEngine). The
// rules that both share ask here which of them it is; no rule looks at the scene.
class Battle : public engine::Object {
 public:
  // The engine that was made last. Throws while there is none.
  static Battle& Current();
  static bool HasCurrent();

  // The party battle, if it is one; none in the dungeon.
  virtual PartyBattle* AsPartyBattle() { return nullptr; }
  bool IsDungeon() { return AsPartyBattle() == nullptr; }

  const engine::Ref<MapManager> mapManager;
  PHASE phase = PHASE::NONE;

  MapManager& Floor();
  MAP::STAGE::Data& Stage() { return stageData_; }
  SYSTEM::Data& SystemData() { return systemData_; }
  virtual EnemyRoster& Roster() = 0;

  // Whom the enemies fight: the player, or the member that the acting one has chosen.
  virtual CharacterData& PlayerRole() = 0;

  // The second damage curve. Set from the kind of the area at the start; scripts may change it.
  bool IsRuzUdud2 = false;

  // Runs the step right after the update in which it was asked for, whether or not anything is
  // shown. Steps run in the order in which they came.
  void AfterUpdate(std::function<void()> step) { afterUpdate_.push_back(std::move(step)); }

  // --- the stage ---
  bool StageLoad(int stageId);
  int GetStageSeed(int stageId, int seed);  // a seed other than 0 stays; 0 without such a stage
  void UpdateNextStage();
  STRUCT::STAGE GetStageData() const;
  std::string GetStageTitle() const;
  int GetFloorNo() const;
  int GetMapMaskType() const;
  int GetRoomNo(int x, int y) const;  // 0 on a door

  // --- going on. A pause holds back the player's decision only ---
  void Run() { mainloop_ = MAINLOOP::RUN; }
  void Pause() { mainloop_ = MAINLOOP::PAUSE; }
  void PauseFlip();
  MAINLOOP mainloop() const { return mainloop_; }
  void SetMainloop(MAINLOOP state);  // ignored unless the player must decide
  void ExitGame() { phase = PHASE::EXITGAME; }

  static void Register();

 protected:
  explicit Battle(MapManager& map);

  void SeedGame();  // by the clock, unless it has a seed
  bool LoadStageRow(int stageId, const char* operation);
  const Master::StageData& StageRow() const;  // throws before a stage has been loaded

  // The end of every update. A step that fails is logged, and the others still run.
  void RunStepsAfterUpdate();
  void DropStepsAfterUpdate() { afterUpdate_.clear(); }

  SYSTEM::Data systemData_;
  MAP::STAGE::Data stageData_;
  MAINLOOP mainloop_ = MAINLOOP::RUN;

 private:
  std::vector<std::function<void()>> afterUpdate_;
};

// What hits, enemies and skills ask of a party battle, where every character is an enemy.
class PartyBattle : public Battle {
 public:
  PartyBattle* AsPartyBattle() final { return this; }

  // A stage of the tower: settings of its own, and parties covered by members off the field.
  virtual bool IsSoloDuel() const = 0;
  virtual bool IsEndGame() const = 0;  // a party has fallen, or the last turn is over

  // Members. A party's are those on the field, fallen ones too, in roster order.
  virtual int PartyNo(int enemyNo) const = 0;  // 1 or 2; 0 for nobody's monster
  virtual std::vector<EnemyClass*> FindInParty(int partyNo) const = 0;
  virtual EnemyClass* FindPosition(const POINT& cell) const = 0;  // the living one there
  virtual EnemyClass* FindEnemyFromCardId(int cardId) const = 0;

  // For the floor: while it is built, the monsters that belong to no party; where it is seen from.
  virtual void GenerateFixedEnemy() = 0;
  virtual bool CreateMonster(const POINT& cell, const std::shared_ptr<Master::Enemy>& row) = 0;
  POINT CameraPosition;

  // What the player's side does in the dungeon. The critical roll may take a draw.
  virtual bool IfDefenseCriticalHit(EnemyClass& attacker, int enemyExcelId) = 0;
  virtual void KilledEnemy(int enemyNo) = 0;

  // True when this fall begins the over-kill (below), and so is no death.
  virtual bool StartOverKill(EnemyClass& struck) = 0;

  // For the missions: a member has found its skill of this charge ready.
  virtual void CountReadySkill(int enemyNo, int charge) = 0;

  // The status of the owner of a split group, onto the rest of it.
  virtual void CopySplitAll(CharacterData& owner) = 0;

  // Over-kill: when a skill fells the boss of the tower, the boss stays as a ghost, the turn ends
  // early, and in the next one those listed use their skills on it. The enemies' and the skills'
  // rules set and read these; the engine of the battle resets them.
  bool IsUsedPvpSkill = false;  // in the current action
  bool IsSkipTurnToNext = false;
  int TargetEnemyNo = 0;     // the boss
  int charaBossEnemyNo = 0;  // the one whose fall the scene shows
  POINT FromPos;
  DIRECTION FromDir = DIRECTION::NONE;
  bool IsOverKillMode = false;
  std::vector<int> OverKillNoList;
  int OverKillCombo = 0;

 protected:
  using Battle::Battle;
};

}  // namespace RogueLib
