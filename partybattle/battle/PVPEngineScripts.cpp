// What scripts may use of the engine. Its parts are reached through the class:
// RogueLib.PVPEngine.rule.nowTurn.

#include "account/MonsterVorn.h"
#include "dungeon/map/MapManager.h"
#include "engine/object/Registry.h"
#include "partybattle/battle/PVPEngine.h"

namespace RogueLib {
namespace {

PVPEngine* LivePartyEngine() { return PVPEngine::HasInstance() ? &PVPEngine::Instance() : nullptr; }

template <auto part>
auto* PartOfEngine() {
  return (PVPEngine::Instance().*part).get();
}

POINT CameraOfEngine() { return PVPEngine::Instance().CameraPosition; }
MapManager* MapOfEngine() { return &PVPEngine::Instance().Floor(); }

}  // namespace

void PVPEngine::Register() {
  using P = PVPEngine;
  engine::Registry::Class<P, Battle>("RogueLib.PVPEngine")
      .ForScripts()
      .Property<&LivePartyEngine>("Instance")
      .Property<&CameraOfEngine>("CameraPosition")
      .Property<&MapOfEngine>("mapManager")
      .Property<&PartOfEngine<&P::enemyManager>>("enemyManager")
      .Property<&PartOfEngine<&P::playerManager>>("playerManager")
      .Property<&PartOfEngine<&P::rule>>("rule")
      .Property<&PartOfEngine<&P::partys>>("partys")
      .Property<&PartOfEngine<&P::characters>>("characters")
      .Field("IsFirstTurn", &P::IsFirstTurn)
      .Field("IsOverKillMode", &P::IsOverKillMode)
      .Field("IsSkipTurnToNext", &P::IsSkipTurnToNext)
      .Field("TargetEnemyNo", &P::TargetEnemyNo)
      .Field("FromPos", &P::FromPos)
      .Field("FromDir", &P::FromDir)
      .Field("OverKillNoList", &P::OverKillNoList)
      .Field("OverKillCombo", &P::OverKillCombo)
      .Field("UsedCandy", &P::UsedCandy)
      .Field("IsUsedPvpSkill", &P::IsUsedPvpSkill)
      .Operation<&P::ResetDungeon>("ResetDungeon")
      .Operation<&P::SetRule>("SetRule")
      .Operation<&P::SetCharacter>("SetCharacter")
      .Operation<&P::SetCoverCharacter>("SetCoverCharacter")
      .Operation<&P::SetFormation>("SetFormation")
      .Operation<&P::OverKillReset>("OverKillReset")
      .Operation<&P::SetTakeField>("SetTakeField")
      .Operation<&P::UnificationRule>("UnificationRule")
      .Operation<&P::UseBootSkill>("UseBootSkill")
      .Operation<&P::FriendBoost>("FriendBoost")
      .Operation<&P::StartRule>("StartRule")
      .Operation<&P::StartStage>("StartStage")
      .Operation<&P::UpdateFrame>("UpdateFrame")
      .Operation<&P::SendPhaseStart>("SendPhaseStart")
      .Operation<&P::SendNewTurnStart>("SendNewTurnStart")
      .Operation<&P::SendOverKillTurnStart>("SendOverKillTurnStart")
      .Operation<&P::ResetInputWait>("ResetInputWait")
      .Operation<&P::RemoveEventWait>("RemoveEventWait")
      .Operation<&P::PushInfo>("PushInfo")
      .Operation<&P::ResetBaseHp>("ResetBaseHp")
      .Operation<&P::PopInfo>("PopInfo");
}

}  // namespace RogueLib
