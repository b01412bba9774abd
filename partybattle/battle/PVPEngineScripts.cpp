// What scripts may use of the engine. Its parts are reached through the class:
// RogueLib.PVPEngine.rule.nowTurn.

#include "account/MonsterVorn.h"
#include "dungeon/map/MapManager.h"
#include "engine/object/Registry.h"
#include "partybattle/battle/PVPEngine.h"

namespace RogueLib {
namespace {

// None instead of an error while there is no engine, so a script can test Instance first. The
// other properties below go through PVPEngine::Instance, which throws then.
PVPEngine* LivePartyEngine() { return PVPEngine::HasInstance() ? &PVPEngine::Instance() : nullptr; }

template <auto part>
auto* PartOfEngine() {
  // Looked up afresh at each reading, because Reset replaces rule, partys and characters. The
  // engine keeps ownership: a script that holds on to one of those three across a Reset holds a
  // dead object.
  return (PVPEngine::Instance().*part).get();
}

// A copy, so changing it does not move the engine's camera.
POINT CameraOfEngine() { return PVPEngine::Instance().CameraPosition; }
MapManager* MapOfEngine() { return &PVPEngine::Instance().Floor(); }

}  // namespace

void PVPEngine::Register() {
  using P = PVPEngine;
  // The names are what scripts call, so renaming a member here breaks them. ResetGame, CreateStage
  // and FightOut are not in this list.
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
      .Fields<&P::IsFirstTurn, &P::IsOverKillMode, &P::IsSkipTurnToNext, &P::TargetEnemyNo,
              &P::FromPos, &P::FromDir, &P::OverKillNoList, &P::OverKillCombo, &P::UsedCandy,
              &P::IsUsedPvpSkill>()
      .Operations<&P::ResetDungeon, &P::SetRule, &P::SetCharacter, &P::SetCoverCharacter,
                  &P::SetFormation, &P::OverKillReset, &P::SetTakeField, &P::UnificationRule,
                  &P::UseBootSkill, &P::FriendBoost, &P::StartRule, &P::StartStage, &P::UpdateFrame,
                  &P::SendPhaseStart, &P::SendNewTurnStart, &P::SendOverKillTurnStart,
                  &P::ResetInputWait, &P::RemoveEventWait, &P::PushInfo, &P::ResetBaseHp,
                  &P::PopInfo>();
}

}  // namespace RogueLib
