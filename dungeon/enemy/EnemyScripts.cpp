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

void AddEnemyState(engine::ClassBuilder<E>& enemy) {
  enemy.Field("walkflyType", &E::walkflyType)
      .Field("decision", &E::decision)
      .Field("coverDecision", &E::coverDecision)
      .Field("isTurnEndedFlag", &E::isTurnEndedFlag)
      .Field("isTurnAttackedFromPlayerFlag", &E::isTurnAttackedFromPlayerFlag)
      .Field("isTurnCompletedAttackFlag", &E::isTurnCompletedAttackFlag)
      .Field("isTurnCompletedAttackCheckFlag", &E::isTurnCompletedAttackCheckFlag)
      .Field("movingOnlyFlag", &E::movingOnlyFlag)
      .Field("saveNewPosition", &E::saveNewPosition)
      .Field("saveNewDirection", &E::saveNewDirection)
      .Field("saveTurnStartPosition", &E::saveTurnStartPosition)
      .Field("pvpData", &E::pvpData)
      .Property<&E::GetExcelData>("ExcelData")
      .Operation<&E::GetExcelData>("GetExcelData")
      .Property<&E::PlayerData>("PlayerData")
      .Property<&E::WalkFlyType>("WalkFlyType")
      .Property<&E::IsShowCursor>("IsShowCursor")
      .Property<&E::IsShowHPGauge>("IsShowHPGauge")
      .Property<&E::IsVornHasPlusValue>("IsVornHasPlusValue")
      .Operation<&E::IsSplitParam>("IsSplitParam")
      .Operation<&E::IsSplitOwner>("IsSplitOwner")
      .Operation<&E::IsSplitChild>("IsSplitChild")
      .Operation<&E::GetSplitOwner>("GetSplitOwner")
      .Operation<&E::ToString>("ToString")
      .Operation<&E::StatusToString>("StatusToString")
      .Operation<&E::DebugPrint>("DebugPrint")
      .Operation<&E::DebugPrintThinking>("DebugPrintThinking")
      .Operation<&E::AddDriverParam>("AddDriverParam")
      .Operation<&E::AddedConfigDriverParam>("AddedConfigDriverParam")
      .Operation<&E::RemoveDriverParam>("RemoveDriverParam")
      .Operation<&E::UpdateDriverParam>("UpdateDriverParam")
      .Operation<&E::GetDriverParam>("GetDriverParam")
      .Operation<&E::GetDriverParamParam>("GetDriverParamParam")
      .Operation<&E::GetDriverParamType>("GetDriverParamType")
      .Operation<&E::GetDriverParamValue>("GetDriverParamValue")
      .Operation<&E::IsCheckDriverParamRate>("IsCheckDriverParamRate")
      .Operation<&E::DriverParamToString>("DriverParamToString")
      .Operation<&E::ModifyDriverParam>("ModifyDriverParam")
      .Operation<&E::ModifyDriverParams>("ModifyDriverParams")
      .Operation<&E::FuncLua>("FuncLua")
      .Operation<&E::SetDirectionFromLua>("SetDirectionFromLua")
      .Operation<Taking<std::string_view, bool>(&E::SetSSAnimation)>("SetSSAnimation")
      .Operation<Taking<std::string_view>(&E::SetSSAnimation)>("SetSSAnimation")
      .Operation<&E::SetSSAnimationNoLoop>("SetSSAnimationNoLoop");
}

void AddEnemyTurn(engine::ClassBuilder<E>& enemy) {
  enemy.Operation<&E::RecoverySleepStatus>("RecoverySleepStatus")
      .Operation<&E::ConsumptionTurnCounter>("ConsumptionTurnCounter")
      .Operation<&E::ForcedTurnEnd>("ForcedTurnEnd")
      .Operation<&E::IsViewPlayerFront>("IsViewPlayerFront")
      .Operation<&E::IsSameRoomTarget>("IsSameRoomTarget")
      .Operation<&E::IsPlayerNeighbor>("IsPlayerNeighbor")
      .Operation<&E::IsPlayerNeighbor8Around>("IsPlayerNeighbor8Around")
      .Operation<&E::IsDoorExitPosition>("IsDoorExitPosition")
      .Operation<&E::IsDoorEnterPosition>("IsDoorEnterPosition")
      .Operation<&E::IsAttackTargetDirection>("IsAttackTargetDirection")
      .Operation<&E::CalcDirectAttackToPlayer>("CalcDirectAttackToPlayer")
      .Operation<&E::CalcDirectAttackToPlayer>("IsAttackPlayerDirection")
      .Operation<&E::IsLineOfFireTarget>("IsLineOfFireTarget")
      .Operation<&E::CalcRangeTarget>("CalcRangeTarget")
      .Operation<&E::InRectTarget>("InRectTarget")
      .Operation<&E::IsExecuteAttack>("IsExecuteAttack")
      .Operation<&E::CalcSkillAttackToPlayer>("CalcSkillAttackToPlayer")
      .Operation<&E::CheckKeepDistance>("CheckKeepDistance")
      .Operation<&E::TurnAttack>("TurnAttack")
      .Operation<&E::UseSkill>("UseSkill")
      .Operation<&E::UseSkillFromLua>("UseSkillFromLua")
      .Operation<&E::SkillStealItem>("SkillStealItem")
      .Operation<&E::SkillStealGold>("SkillStealGold")
      .Operation<&E::SkillDragonBless>("SkillDragonBless")
      .Operation<&E::SkillShotArrow>("SkillShotArrow")
      .Operation<&E::SkillBombExplosion>("SkillBombExplosion")
      .Operation<&E::SkillSleepBombExplosion>("SkillSleepBombExplosion")
      .Operation<&E::IsProvidedPvpSkill>("IsProvidedPvpSkill");
}

void AddEnemyMoves(engine::ClassBuilder<E>& enemy) {
  enemy.Operation<&E::CalcActionMode>("CalcActionMode")
      .Operation<&E::MoveToTarget>("MoveToTarget")
      .Operation<&E::MoveToTargetForPlayerDistance>("MoveToTargetForPlayerDistance")
      .Operation<&E::UpdateMapData>("UpdateMapData")
      .Operation<&E::UpdateDirection>("UpdateDirection")
      .Operation<&E::SetTargetToExitPathway>("SetTargetToExitPathway")
      .Operation<&E::SetTargetToInRoom>("SetTargetToInRoom")
      .Operation<&E::SetTargetToPlayer>("SetTargetToPlayer")
      .Operation<&E::SetTargetToDoor>("SetTargetToDoor")
      .Operation<&E::SetTargetToFeel>("SetTargetToFeel")
      .Operation<&E::SetTargetToLeavePlayer>("SetTargetToLeavePlayer")
      .Operation<&E::SetTargetToRandom5>("SetTargetToRandom5")
      .Operation<&E::SetTargetToRandom>("SetTargetToRandom")
      .Operation<&E::SetTargetToStraight>("SetTargetToStraight")
      .Operation<&E::SetTargetToPosition>("SetTargetToPosition")
      .Operation<&E::IsTargetToLeavePlayer>("IsTargetToLeavePlayer")
      .Operation<&E::FindTargetToNoHitTurn3>("FindTargetToNoHitTurn3")
      .Operation<&E::FindTargetNearFloorGoldPoint>("FindTargetNearFloorGoldPoint")
      .Operation<&E::Teleport>("Teleport")
      .Operation<&E::TeleportFromLua>("TeleportFromLua")
      .Operation<&E::FindTeleportPoint>("FindTeleportPoint")
      .Operation<&E::AfterTeleport>("AfterTeleport")
      .Operation<&E::SwapPlayer>("SwapPlayer")
      .Operation<&E::SwapEnemyEnemy>("SwapEnemyEnemy")
      .Operation<&E::Split>("Split");
}

void AddEnemyReactions(engine::ClassBuilder<E>& enemy) {
  enemy.Operation<&E::IsBeforeWasAttacked>("IsBeforeWasAttacked")
      .Operation<&E::IsBeforeWasAttackedSleep>("IsBeforeWasAttackedSleep")
      .Operation<&E::IsBeforeWasAttackedSleepParalysis>("IsBeforeWasAttackedSleepParalysis")
      .Operation<&E::Ramming>("Ramming")
      .Operation<&E::WasAttackedForItem>("WasAttackedForItem")
      .Operation<&E::WasAttackedSlingItem>("WasAttackedSlingItem")
      .Operation<&E::AddDamaged>("AddDamaged")
      .Operation<&E::AddExplosionDamage>("AddExplosionDamage")
      .Operation<&E::ExecuteStatusDamage>("ExecuteStatusDamage")
      .Operation<&E::AfterDamaged>("AfterDamaged")
      .Operation<&E::IsProtectedForElementType>("IsProtectedForElementType")
      .Operation<&E::ShowProtectMessage>("ShowProtectMessage")
      .Operation<&E::DieMessage>("DieMessage")
      .Operation<&E::Die>("Die")
      .Operation<&E::DropHaveItem>("DropHaveItem")
      .Operation<&E::IsFindSerifOneShot>("IsFindSerifOneShot");
}

}  // namespace

void ENEMY::DATA::Register() {
  using Mode = ACTION_MODE;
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

  Registry::Class<DATA, CharacterData>("RogueLib.ENEMY.DATA")
      .ForScripts()
      .Property<&DATA::Number>("enemyNo")
      .Field("elementType", &DATA::elementType)
      .Field("excelId", &DATA::excelId)
      .Field("mimeticExcelId", &DATA::mimeticExcelId)
      .Field("haveItemNo", &DATA::haveItemNo)
      .Field("haveExperience", &DATA::haveExperience)
      .Field("haveVornNo", &DATA::haveVornNo)
      .Field("haveVornLevel", &DATA::haveVornLevel)
      .Field("haveVornPlusHp", &DATA::haveVornPlusHp)
      .Field("haveVornPlusAttack", &DATA::haveVornPlusAttack)
      .Field("haveVornPlusDefense", &DATA::haveVornPlusDefense)
      .Field("targetPosition", &DATA::targetPosition)
      .Field("turnExecuteCount", &DATA::turnExecuteCount)
      .Field("moveStopCounter", &DATA::moveStopCounter)
      .Field("moveWaitCounter", &DATA::moveWaitCounter)
      .Field("actionMode", &DATA::actionMode)
      .Field("IsViewPlayer", &DATA::IsViewPlayer)
      .Field("IsAttackedPlayer", &DATA::IsAttackedPlayer)
      .Field("IsMinimap", &DATA::IsMinimap)
      .Field("IsEscapePlayer", &DATA::IsEscapePlayer)
      .Field("IsDangerEscape", &DATA::IsDangerEscape)
      .Field("IsBitParam1", &DATA::IsBitParam1)
      .Field("IsBitParam2", &DATA::IsBitParam2)
      .Field("IsBitParam3", &DATA::IsBitParam3)
      .Field("IsBitParam4", &DATA::IsBitParam4)
      .Field("IsBitParam5", &DATA::IsBitParam5)
      .Field("IsBitParam6", &DATA::IsBitParam6)
      .Field("IsBitParam7", &DATA::IsBitParam7)
      .Field("IsBitParam8", &DATA::IsBitParam8)
      .Field("floatParam1", &DATA::floatParam1)
      .Field("floatParam2", &DATA::floatParam2)
      .Field("floatParam3", &DATA::floatParam3)
      .Field("floatParam4", &DATA::floatParam4)
      .Field("intParam1", &DATA::intParam1)
      .Field("intParam2", &DATA::intParam2)
      .Field("intParam3", &DATA::intParam3)
      .Field("intParam4", &DATA::intParam4)
      .Field("IsLastAttackedPlayer", &DATA::IsLastAttackedPlayer)
      .Property<&DATA::IsBoss>("IsBoss")
      .Property<&DATA::IsRevelation>("IsRevelation")
      .Property<&DATA::IsSteal>("IsSteal")
      .Operation<&DATA::RevelationFlag>("RevelationFlag")
      .Operation<&DATA::StealFlag>("StealFlag")
      .Operation<&DATA::GetElement>("GetElement");
}

void EnemyClass::Register() {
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

void EnemyRoster::Register() {
  using R = EnemyRoster;
  EnemyClass::Register();
  Registry::Class<R>("RogueLib.EnemyRoster")
      .ForScripts()
      .Property<&R::Slots>("enemyClasses")
      .Property<&R::ActionOrder>("actionList")
      .Operation<&R::Find>("FindEnemy")
      .Operation<&R::Dead>("Dead")
      .Operation<&R::GeneratePath>("GeneratePath")
      .Operation<&R::GeneratePathForFeel>("GeneratePathForFeel");
}

void EnemyManager::Register() {
  using M = EnemyManager;
  EnemyRoster::Register();
  Registry::Class<M, EnemyRoster>("RogueLib.EnemyManager")
      .ForScripts()
      .Field("spawnList", &M::spawnList)
      .Field("rebirthList", &M::rebirthList)
      .Property<&M::Instance>("Instance")
      .Property<&M::IsKillEnemyTurn>("IsKillEnemyTurn")
      .Operation<&M::AddSpawnList>("AddSpawnList")
      .Operation<&M::ClearRebirthList>("ClearRebirthList")
      .Operation<&M::Create>("Create")
      .Operation<&M::Rebirth>("Rebirth")
      .Operation<&M::SpawnRock>("SpawnRock")
      .Operation<&M::Split>("Split")
      .Operation<&M::ConveneEnemy>("ConveneEnemy")
      .Operation<&M::RoomWarning>("RoomWarning")
      .Operation<&M::RoomAlarm>("RoomAlarm")
      .Operation<&M::GetMimeticEnemyId>("GetMimeticEnemyId")
      .Operation<&M::AddVorn>("AddVorn")
      .Operation<&M::FindEnemyNo>("FindEnemyNo")
      .Operation<&M::IsSpawnBoss>("IsSpawnBoss")
      .Operation<&M::GetActionOrder>("GetActionOrder")
      .Operation<&M::IsDeadTurn>("IsDeadTurn")
      .Operation<&M::IsAutoTargetReady>("IsAutoTargetReady")
      .Operation<&M::IsStatusAilment>("IsStatusAilment")
      .Operation<&M::IsEndOfTurn>("IsEndOfTurn");
}

}  // namespace RogueLib
