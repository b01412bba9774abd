// What scripts may use of enemies and their roster. Whatever would let them give a slot another
// number, or put a number into the order of turns, is left out or can only be read.

#include "dungeon/core/items/ItemData.h"
#include "dungeon/enemy/EnemyManager.h"
#include "engine/object/Registry.h"
#include "masterdata/tables/dungeon/Enemy.h"

namespace RogueLib {
namespace {

using engine::Registry;
using engine::Taking;
using E = EnemyClass;

// Takes the builder by reference and adds to the class that EnemyClass::Register has opened.
// GetExcelData is entered twice, as the property ExcelData and as an operation under its own name,
// so scripts may use either form. SetSSAnimation is overloaded, so its bare address would be
// ambiguous as a template argument; Taking selects each overload by its parameter list, and both
// share one script name.
void AddEnemyState(engine::ClassBuilder<E>& enemy) {
  enemy
      .Fields<&E::walkflyType, &E::decision, &E::coverDecision, &E::isTurnEndedFlag,
              &E::isTurnAttackedFromPlayerFlag, &E::isTurnCompletedAttackFlag,
              &E::isTurnCompletedAttackCheckFlag, &E::movingOnlyFlag, &E::saveNewPosition,
              &E::saveNewDirection, &E::saveTurnStartPosition, &E::pvpData>()
      .Property<&E::GetExcelData>("ExcelData")
      .Operations<&E::GetExcelData>()
      .Property<&E::PlayerData>("PlayerData")
      .Property<&E::WalkFlyType>("WalkFlyType")
      .Property<&E::IsShowCursor>("IsShowCursor")
      .Property<&E::IsShowHPGauge>("IsShowHPGauge")
      .Property<&E::IsVornHasPlusValue>("IsVornHasPlusValue")
      .Operations<&E::IsSplitParam, &E::IsSplitOwner, &E::IsSplitChild, &E::GetSplitOwner,
                  &E::ToString, &E::StatusToString, &E::DebugPrint, &E::DebugPrintThinking,
                  &E::AddDriverParam, &E::AddedConfigDriverParam, &E::RemoveDriverParam,
                  &E::UpdateDriverParam, &E::GetDriverParam, &E::GetDriverParamParam,
                  &E::GetDriverParamType, &E::GetDriverParamValue, &E::IsCheckDriverParamRate,
                  &E::DriverParamToString, &E::ModifyDriverParam, &E::ModifyDriverParams,
                  &E::FuncLua, &E::SetDirectionFromLua>()
      .Operation<Taking<std::string_view, bool>(&E::SetSSAnimation)>("SetSSAnimation")
      .Operation<Taking<std::string_view>(&E::SetSSAnimation)>("SetSSAnimation")
      .Operations<&E::SetSSAnimationNoLoop>();
}

// CalcDirectAttackToPlayer is reachable under two names, its own and IsAttackPlayerDirection. Both
// entries point to the same method, so a change to what it returns or does reaches the scripts
// that use either name.
void AddEnemyTurn(engine::ClassBuilder<E>& enemy) {
  enemy
      .Operations<&E::RecoverySleepStatus, &E::ConsumptionTurnCounter, &E::ForcedTurnEnd,
                  &E::IsViewPlayerFront, &E::IsSameRoomTarget, &E::IsPlayerNeighbor,
                  &E::IsPlayerNeighbor8Around, &E::IsDoorExitPosition, &E::IsDoorEnterPosition,
                  &E::IsAttackTargetDirection, &E::CalcDirectAttackToPlayer>()
      .Operation<&E::CalcDirectAttackToPlayer>("IsAttackPlayerDirection")
      .Operations<&E::IsLineOfFireTarget, &E::CalcRangeTarget, &E::InRectTarget,
                  &E::IsExecuteAttack, &E::CalcSkillAttackToPlayer, &E::CheckKeepDistance,
                  &E::TurnAttack, &E::UseSkill, &E::UseSkillFromLua, &E::SkillStealItem,
                  &E::SkillStealGold, &E::SkillDragonBless, &E::SkillShotArrow,
                  &E::SkillBombExplosion, &E::SkillSleepBombExplosion, &E::IsProvidedPvpSkill>();
}

// The operations take their script names from the methods themselves, as no name is passed here.
// Renaming one of these methods in C++ therefore renames it for scripts as well.
void AddEnemyMoves(engine::ClassBuilder<E>& enemy) {
  enemy.Operations<
      &E::CalcActionMode, &E::MoveToTarget, &E::MoveToTargetForPlayerDistance, &E::UpdateMapData,
      &E::UpdateDirection, &E::SetTargetToExitPathway, &E::SetTargetToInRoom, &E::SetTargetToPlayer,
      &E::SetTargetToDoor, &E::SetTargetToFeel, &E::SetTargetToLeavePlayer, &E::SetTargetToRandom5,
      &E::SetTargetToRandom, &E::SetTargetToStraight, &E::SetTargetToPosition,
      &E::IsTargetToLeavePlayer, &E::FindTargetToNoHitTurn3, &E::FindTargetNearFloorGoldPoint,
      &E::Teleport, &E::TeleportFromLua, &E::FindTeleportPoint, &E::AfterTeleport, &E::SwapPlayer,
      &E::SwapEnemyEnemy, &E::Split>();
}

// As with the moves, no separate script names are given, so these methods must keep their names
// for as long as scripts call them.
void AddEnemyReactions(engine::ClassBuilder<E>& enemy) {
  enemy.Operations<&E::IsBeforeWasAttacked, &E::IsBeforeWasAttackedSleep,
                   &E::IsBeforeWasAttackedSleepParalysis, &E::Ramming, &E::WasAttackedForItem,
                   &E::WasAttackedSlingItem, &E::AddDamaged, &E::AddExplosionDamage,
                   &E::ExecuteStatusDamage, &E::AfterDamaged, &E::IsProtectedForElementType,
                   &E::ShowProtectMessage, &E::DieMessage, &E::Die, &E::DropHaveItem,
                   &E::IsFindSerifOneShot>();
}

}  // namespace

void ENEMY::DATA::Register() {
  using Mode = ACTION_MODE;
  // Each entry ties a script name to its enumerator, so the numbers behind the modes stay those of
  // the C++ enumeration. A new mode needs an entry of its own here before scripts can name it.
  Registry::Enumeration<Mode>("RogueLib.ENEMY.ACTION_MODE")
      .ForScripts()
      .Entry("NONE", Mode::NONE)
      .Entry("WAIT", Mode::WAIT)
      .Entry("ACTIVE", Mode::ACTIVE)
      .Entry("ANGER", Mode::ANGER)
      .Entry("SPECIAL", Mode::SPECIAL)
      .Entry("ATTACK", Mode::ATTACK)
      .Entry("ESCAPE", Mode::ESCAPE)
      .Entry("LEAVE", Mode::LEAVE)
      .Entry("RANDOM8", Mode::RANDOM8)
      .Entry("RANDOM", Mode::RANDOM)
      .Entry("HIDE", Mode::HIDE)
      .Entry("ACTIVEMOVE", Mode::ACTIVEMOVE)
      .Entry("SLEEP", Mode::SLEEP);

  // CharacterData is named as the base, so what is registered here comes on top of the character's
  // own members. The enemy number is offered through the getter Number instead of as a field: a
  // script can read which slot it has, but cannot assign another.
  Registry::Class<DATA, CharacterData>("RogueLib.ENEMY.DATA")
      .ForScripts()
      .Property<&DATA::Number>("enemyNo")
      .Fields<&DATA::elementType, &DATA::excelId, &DATA::mimeticExcelId, &DATA::haveItemNo,
              &DATA::haveExperience, &DATA::haveVornNo, &DATA::haveVornLevel, &DATA::haveVornPlusHp,
              &DATA::haveVornPlusAttack, &DATA::haveVornPlusDefense, &DATA::targetPosition,
              &DATA::turnExecuteCount, &DATA::moveStopCounter, &DATA::moveWaitCounter,
              &DATA::actionMode, &DATA::IsViewPlayer, &DATA::IsAttackedPlayer, &DATA::IsMinimap,
              &DATA::IsEscapePlayer, &DATA::IsDangerEscape, &DATA::IsBitParam1, &DATA::IsBitParam2,
              &DATA::IsBitParam3, &DATA::IsBitParam4, &DATA::IsBitParam5, &DATA::IsBitParam6,
              &DATA::IsBitParam7, &DATA::IsBitParam8, &DATA::floatParam1, &DATA::floatParam2,
              &DATA::floatParam3, &DATA::floatParam4, &DATA::intParam1, &DATA::intParam2,
              &DATA::intParam3, &DATA::intParam4, &DATA::IsLastAttackedPlayer>()
      .Property<&DATA::IsBoss>("IsBoss")
      .Property<&DATA::IsRevelation>("IsRevelation")
      .Property<&DATA::IsSteal>("IsSteal")
      .Operations<&DATA::RevelationFlag, &DATA::StealFlag, &DATA::GetElement>();
}

// Registers the parts before the whole: DATA is the base of EnemyClass, while the decision and PVP
// data are the types of fields that AddEnemyState exposes. The four helpers then extend a single
// builder, which is why it is kept in a variable.
void EnemyClass::Register() {
  // The qualification matters: a plain Register() would find this very function and recurse
  // without end.
  DATA::Register();
  EnemyDecisionData::Register();
  PVPData::Register();
  auto enemy = Registry::Class<E, DATA>("RogueLib.EnemyClass");
  enemy.ForScripts();
  AddEnemyState(enemy);
  AddEnemyTurn(enemy);
  AddEnemyMoves(enemy);
  AddEnemyReactions(enemy);
}

// Enemies come first because the roster hands them out. Slots and ActionOrder return copies, so a
// script that changes the list it received alters neither the slots nor the order of turns. Dead
// and the two route searches are virtual, so a call made through this base class still runs the
// version of the roster that is being used.
void EnemyRoster::Register() {
  using R = EnemyRoster;
  // Brings DATA, the decision and the PVP data along, so they need no calls of their own.
  EnemyClass::Register();
  Registry::Class<R>("RogueLib.EnemyRoster")
      .ForScripts()
      .Property<&R::Slots>("enemyClasses")
      .Property<&R::ActionOrder>("actionList")
      .Operation<&R::Find>("FindEnemy")
      .Operations<&R::Dead, &R::GeneratePath, &R::GeneratePathForFeel>();
}

// The last link of a chain: this one call also registers the roster, the enemy and the enemy's
// parts. Find, Dead and the route searches are inherited from the roster's entry and so are not
// repeated. Of the steps of a turn only the question IsEndOfTurn is offered; scripts cannot start
// or run the phases from here.
void EnemyManager::Register() {
  using M = EnemyManager;
  EnemyRoster::Register();
  // spawnList and rebirthList are plain fields, unlike actionList, which the base offers only as a
  // copy. Instance is a static getter and throws while there is no dungeon engine, so a script
  // must not read it outside a dungeon.
  Registry::Class<M, EnemyRoster>("RogueLib.EnemyManager")
      .ForScripts()
      .Fields<&M::spawnList, &M::rebirthList>()
      .Property<&M::Instance>("Instance")
      .Property<&M::IsKillEnemyTurn>("IsKillEnemyTurn")
      .Operations<&M::AddSpawnList, &M::ClearRebirthList, &M::Create, &M::Rebirth, &M::SpawnRock,
                  &M::Split, &M::ConveneEnemy, &M::RoomWarning, &M::RoomAlarm,
                  &M::GetMimeticEnemyId, &M::AddVorn, &M::FindEnemyNo, &M::IsSpawnBoss,
                  &M::GetActionOrder, &M::IsDeadTurn, &M::IsAutoTargetReady, &M::IsStatusAilment,
                  &M::IsEndOfTurn>();
}

}  // namespace RogueLib
