#pragma once

// Enemies: every monster, rock and mimic of a floor, and every member of a party battle, is an
// EnemyClass in a slot of a roster (EnemyManager in the dungeon). There are no subclasses: its row,
// its driver parameters (DriverParams.h) and the hooks of its script make it what it is.
//
// The roster calls its turn (turn/); the player, specials and traps call its reactions
// (reactions/). "The player" is whoever it fights, in a party battle the member that it has chosen.
// It changes the floor at once and queues what there is to see; it never draws or waits.

#include <initializer_list>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/enemy/DriverParams.h"
#include "dungeon/enemy/EnemyData.h"
#include "dungeon/enemy/EnemyDecisionData.h"
#include "dungeon/enemy/EnemyHandle.h"
#include "dungeon/enemy/PVPData.h"
#include "foundation/json/JsonFwd.h"

namespace engine {
class Value;
}
namespace Master {
class Item;
class SoloDuel;
}  // namespace Master

namespace RogueLib {

class ItemData;

class EnemyClass final : public ENEMY::DATA {
 public:
  using PVPData = RogueLib::PVPData;

  std::shared_ptr<Master::Enemy> excelEnemyData;  // none before its first set-up
  WALKFLY walkflyType = WALKFLY::WALK;
  EnemyDecisionData decision;
  EnemyDecisionData coverDecision;

  bool isTurnEndedFlag = false;
  bool isTurnAttackedFromPlayerFlag = false;  // while it was awake
  bool isTurnCompletedAttackFlag = false;
  bool isTurnCompletedAttackCheckFlag = false;
  bool movingOnlyFlag = false;  // the map has moved it; for scripts

  POINT saveNewPosition;  // the step that it has decided on
  DIRECTION saveNewDirection = DIRECTION::NONE;
  POINT saveTurnStartPosition;
  std::vector<POINT> routePath;  // from its own cell on; holds until the roster searches again

  PVPData pvpData;
  DriverParams driverParams;

  // --- set-up ---
  EnemyClass() = default;
  explicit EnemyClass(int slot);
  void Reset() override;

  // Without a row, that of `excelId`; false when there is none. A text replaces the row's driver
  // parameters. Without `initializeFlag` only row, parameters and the way it moves change.
  bool SetEnemyCommonProcessing(std::shared_ptr<Master::Enemy> excelData,
                                std::string_view driverParam, bool resetFlag, bool initializeFlag);
  void SplitCopy(const EnemyClass& fromTarget);  // it keeps its cell and rolls drops of its own
  void SetSoloDuelParam(const Master::SoloDuel& param);

  EnemyHandle Handle() const { return {enemyNo, life_}; }
  const Master::Enemy& ExcelData() const;  // an empty row for an empty slot
  std::shared_ptr<Master::Enemy> GetExcelData() const { return excelEnemyData; }
  CharacterData& PlayerData() const;

  // --- what it is ---
  std::string Name() const override;  // that of its disguise, if it has one
  std::string TrueName() const;
  WALKFLY WalkFlyType() const override { return walkflyType; }
  bool IsRaceType(std::string_view type) const override;
  bool IsProperty(std::string_view type) const override;
  bool IsRock() const { return IsContainsDriverParam("ROCK"); }
  bool IsHiddenAsGold() const { return !IsRevelation() && IsDriverParam("TRAPGOLD"); }
  bool IsSilenced() const { return IsSilence() || IsSilence2(); }
  bool IsAddled() const;  // stunned, paralysed, hallucinating or confused
  bool IsShowCursor() const { return !IsDriverParam("NotCURSOR"); }
  bool IsShowHPGauge() const { return !IsContainsDriverParam("SPLIT"); }
  bool IsVornHasPlusValue() const;

  // A boss of a party battle may be several members that share the owner's hit points.
  bool IsSplitParam() const { return IsDriverParam("SPLIT"); }
  bool IsSplitOwner() const;
  bool IsSplitChild() const { return driverParams.Plain("SPLIT") == "CHILD"; }
  EnemyClass* GetSplitOwner() const;

  std::string ToString() const;
  std::string StatusToString() const;
  void DebugPrint(std::string_view message) const;
  void DebugPrintThinking(std::string_view message) const;

  // --- driver parameters ---
  void AddDriverParam(std::string_view paramText) { driverParams.Add(paramText); }
  void AddedConfigDriverParam(std::string_view configName);
  void RemoveDriverParam(std::string_view findKey) { driverParams.Remove(findKey); }
  void UpdateDriverParam(std::string_view key, const DriverParams::Entries& param);
  bool IsDriverParam(std::string_view findKey) const override { return driverParams.Has(findKey); }
  bool IsContainsDriverParam(std::string_view prefix) const override;
  DriverParams::Entries GetDriverParam(std::string_view findKey) const;
  std::string GetDriverParamParam(std::string_view name) const;
  std::string GetDriverParamType() const { return GetDriverParamParam("TYPE"); }
  int GetDriverParamValue(std::string_view name, int defaultValue) const;  // the default for 0, too
  bool IsCheckDriverParamRate(std::string_view name) const;  // a value of 1 to 99 takes a draw
  std::string DriverParamToString() const { return driverParams.ToString(); }

  // Adds to a number. "HP_UP", "ATTACK_UP" and "DEFENSE_UP" raise the stat by so many percent.
  void ModifyDriverParam(std::string_view funcName, int value);
  void ModifyDriverParams(const OrderedMap<std::string, int>& params);

  // --- its script: the functions of the table that its parameter "TYPE" names ---
  bool ExecuteScript(std::string_view funcName, std::initializer_list<engine::Value> parameters);
  bool ExecuteScriptBool(std::string_view funcName,
                         std::initializer_list<engine::Value> parameters);
  bool FuncLua(std::string_view funcName);  // as ExecuteScript: whether there was such a function
  void SetDirectionFromLua(int idx);
  void SetSSAnimation(std::string_view animName, bool isLoop);
  void SetSSAnimation(std::string_view animName) { SetSSAnimation(animName, true); }
  void SetSSAnimationNoLoop(std::string_view animName) { SetSSAnimation(animName, false); }

  // --- the start of a turn ---
  void TurnStart(bool turnRecoveryFlag);
  void PVPTurnRecovery();
  void PVPTurnSkillCharge();
  void PVPTurnStart(bool turnRecoveryFlag);
  bool RecoverySleepStatus(bool isTurnStart, bool isAttacked);  // whether it woke up
  void ConsumptionTurnCounter(int point);
  void ForcedTurnEnd() { ConsumptionTurnCounter(99); }
  void SkipTurn(int n) override;
  void CheckMovedPosition();

  // --- sight and reach ---
  bool IsViewPlayerFront(int range) const;
  bool IsSameRoomTarget(const CharacterData& target) const;
  bool IsPlayerNeighbor(int startIdx, int endIdx) const;  // rows of DirectionHelper::vec8
  bool IsPlayerNeighbor8Around() const { return IsPlayerNeighbor(0, 8); }
  bool IsDoorExitPosition() const;
  bool IsDoorEnterPosition() const;
  DIRECTION IsAttackTargetDirection(const CharacterData& target) const;  // NONE: out of reach
  DIRECTION CalcDirectAttackToPlayer() const { return IsAttackTargetDirection(PlayerData()); }
  DIRECTION IsLineOfFireTarget(const CharacterData& target, int range, bool straight,
                               bool diagonally, bool through) const;
  int CalcRangeTarget(const CharacterData& target, bool wallCheckFlag) const;
  bool InRectTarget(const CharacterData& target, int range) const;

  // --- attacking: it decides, then does it ---
  bool IsExecuteAttack(bool isCounterAttack);
  DIRECTION CalcSkillAttackToPlayer();
  void CheckKeepDistance();
  bool TurnAttack(bool isCounterAttack);  // false: the skill did not come, and no blow can reach
  bool TryAttack(bool isCounterAttack);   // both, and what an attack costs of its turn

  // A skill that cannot be built is logged and does nothing. It starts at `assist_pos`, if given.
  void UseSkill(std::string_view skillJson, const POINT* assist_pos, bool showInvokeEffect);
  void UseSkillFromLua(std::string_view skillJson) { UseSkill(skillJson, nullptr, false); }
  bool SkillStealItem(std::string_view itemCode);  // any item for an empty code
  bool SkillStealGold(int amount);
  bool SkillDragonBless();
  bool SkillShotArrow();
  bool SkillBombExplosion();
  bool SkillSleepBombExplosion();

  // --- the skill of a member of a party battle ---
  bool IsProvidedPvpSkill();
  bool providedPvpSkill(const Json& entry);
  bool CheckPVPExecuteCoverAttack();
  bool IsPVPExecuteCoverAttack() const { return coverDecision.isSpecialBootSkill; }
  void BootPVPExecuteCoverAttack();

  // --- moving: it looks and chooses a mode, then a target and a step, then takes the step ---
  void TryMove();  // all of that
  bool IsExecuteMove();
  ENEMY::ACTION_MODE CalcActionMode();
  bool TurnMove();
  bool MoveToTarget();
  bool MoveToTargetForPlayerDistance();
  void UpdateMapData(bool isAttacked);
  void UpdateDirection();

  // Each answers whether it set a target.
  bool SetTargetToExitPathway() override;
  bool SetTargetToInRoom();
  bool SetTargetToPlayer();
  bool SetTargetToDoor();
  bool SetTargetToFeel();  // a door, by a way around the player
  bool SetTargetToLeavePlayer();
  bool SetTargetToRandom5();
  bool SetTargetToRandom();
  bool SetTargetToStraight() { return SetTargetToRandom(); }
  bool SetTargetToPosition(const POINT& next);
  bool IsTargetToLeavePlayer() const;
  POINT FindTargetToNoHitTurn3() const;
  POINT FindTargetNearFloorGoldPoint();

  // --- being hit. Whoever hits books the kill when it is dead afterwards ---
  void BeforeWasAttacked() override;
  bool IsBeforeWasAttacked();  // whether this unmasked it
  bool IsBeforeWasAttackedSleep();
  bool IsBeforeWasAttackedSleepParalysis();
  bool Ramming() { return IsBeforeWasAttacked(); }

  bool WasAttacked(bool isDirectAttack);  // the player's strike; whether it landed
  bool AfterAttacked();                   // whether it answered with its skill

  // `itemDatas` are the item itself and, for a container, all that is in it.
  void WasAttackedEatItem(std::span<const ItemData* const> itemDatas,
                          const ItemData& parentItemData, bool isBag, int count);
  void WasAttackedEatItem(int itemId, int count) { WasAttackedForItem(itemId, count); }
  void WasAttackedSlingItem(int itemId, int count) { WasAttackedForItem(itemId, count); }
  void WasAttackedForItem(int itemId, int count);

  using CharacterData::AddDamage;
  using CharacterData::AddDamageNoAfterCheck;
  void FromAttacked(CharacterData* from) override;
  bool AddDamage(const DamageInfo& damage) override;
  void AddDamageNoAfterCheck(const DamageInfo& damage) override;
  void OnKillEntity(CharacterData& target, bool isDirect) override;
  void OnAfterDamaged(CharacterData& target) override;

  // A kind that is a status or a move takes no hit points; the answer is whether any were taken.
  bool AddDamaged(ELEMENT::TYPE kind, const DamageInfo& damage, int turn);
  void AddExplosionDamage(ELEMENT::TYPE kind, int turn);
  bool ExecuteStatusDamage(ELEMENT::TYPE kind, int turn);
  void AfterDamaged(bool onlyStatus, bool callAfterAddDamage);

  // A protection always says so. `elementTypeString` may be empty.
  bool IsProtected(std::string_view element, bool showMessage) override;
  bool IsProtectedForElementType(ELEMENT::TYPE kind, std::string_view elementTypeString);
  void ShowProtectMessage(std::string_view kindName);

  // --- being moved ---
  void LeaveCell();  // these two only write the floor
  void StandOn(POINT cell);
  void MoveTo(POINT to, bool damaged) override;
  void Teleport(bool showMessage, bool specialCase);
  void TeleportFromLua() { Teleport(true, false); }
  POINT FindTeleportPoint(bool isCheckItem, bool specialCase) const;  // (0, 0) for none
  void AfterTeleport(POINT warpPosition);
  void SwapPlayer();
  void SwapEnemyEnemy(int otherNo);
  void Split();
  void Update() override;
  void UpdateStatusIcon() override;

  // --- death ---
  // True once in a life. Whoever books a death asks first, and books nothing when it is false.
  bool ClaimDeath();
  void Dead();  // off the floor; only the roster calls it
  void DieMessage();
  void ShowDeath(std::string_view messageId, int milliseconds, const POINT& killer,
                 DIRECTION facing) const;
  void Die();  // a death that is nobody's kill; it claims the death itself
  void CheckSkillOnDie(EnemyClass& target);
  bool DropHaveItem();  // false: its cell takes no item, and it keeps its own
  void GiveUpItem();    // the same, but the item is lost then
  bool IsFindSerifOneShot(std::string_view messageId);  // whether it has said this before
  std::string DestroyMessageId() const;                 // in party battles

  static void Register();

 private:
  // The shares of its hit points at which a bomb falls dormant, and goes off.
  static constexpr float kBombDormantShare = 0.5f;
  static constexpr float kBombBurstShare = 0.3f;

  void TakeDriverParams(std::string_view text);
  void RollDrops();
  void TakeInbornTraits();
  void TakeInbornStatuses();
  // What "SILENCE2" gives at its birth ("s"), after a skill ("t"), an enchant attack ("e") or a
  // counter ("c").
  std::optional<int> SecondSilenceTurns(const std::string& occasion) const;
  std::string HookName(std::string_view funcName) const;  // empty when it has no such function
  bool FuncLuaWithPlayer(std::string_view funcName);

  void ClearTurnFlags();
  void StayPut();
  int GainActions();
  void RollWaking(bool isAttacked);

  float HitPointShare() const;
  bool IsInDanger() const;
  bool SeesPlayerInRoom() const { return decision.isSameRoomFlag && decision.isTargetViewFlag; }
  bool IsStayingInRoom() const;            // it may not leave the room in which it stands
  bool MayEnter(const POINT& cell) const;  // as far as that goes
  std::vector<POINT> FreeNeighbours() const;
  bool SetTargetToFarthestDoor(std::vector<POINT> doors);
  bool SetTargetOutOfPlayersRoom();
  void StoreRoute(std::vector<POINT> route);
  void Face(DIRECTION facing);  // these two unless it never turns
  void PlanFacing(DIRECTION facing);

  void SwitchBomb();
  void Explode();
  bool BeginTheft(std::string_view kind);
  std::shared_ptr<Master::Enemy> BeginShot();
  bool TakeOverKillTurn();
  bool BootPvpSkill();

  bool CanTurnToAttacker() const;
  bool ShrugsOff(ELEMENT::TYPE kind);
  void LoseHitPoints(int damage, bool mayDie = true);
  void Provoke();
  bool NoticeItem();
  void TakeItem(const Master::Item& row, int damage, int count, bool wasAsleep);
  void TakeItemDamage(int damage);

  // The longer decisions and acts, each a class in its own source file.
  friend class EnemyActionMode;
  friend class EnemyAttack;
  friend class EnemyAttackDecision;
  friend class EnemyStep;

  int life_ = 0;  // counts the enemies that this slot has held
  bool isDeathClaimed_ = false;
  int routeSearchNo_ = 0;
};

}  // namespace RogueLib
