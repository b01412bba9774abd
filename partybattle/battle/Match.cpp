/*
 * Describes one battle to the engine, step by step. SetUp makes the stage first, because
 * CreateStage resets the engine and would throw away a rule or members given earlier; SetRule also
 * reads the stage's own data. Then come the members, the fielding of sides 1 and 2, and what they
 * gain before the first turn.
 */
#include "partybattle/battle/Match.h"

#include "account/MonsterVorn.h"
#include "dungeon/map/MapManager.h"
#include "dungeon/specials/SkillJson.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "partybattle/battle/PVPEngine.h"

namespace RoguePVP {
namespace {

using RogueLib::PVPEngine;
using RogueLib::SkillJson;

// The first vorn that is there leads, so in {none, A, B} it is A: an empty place does not use up
// the flag.
void AddParty(PVPEngine& engine, int partyNo, const Match::Vorns& vorns) {
  bool isLeader = true;
  for (const auto& vorn : vorns) {
    if (vorn) engine.SetCharacter(partyNo, vorn, std::exchange(isLeader, false));
  }
  engine.SetFormation(partyNo, FORMATION::TYPE::FIXNUMBER);
}

void AddTowerTeam(PVPEngine& engine, int stageId) {
  bool isLeader = true;
  for (const auto& row : ExcelDataManager::Instance()->GetSoloDuelTeam(stageId)) {
    const Character* member = engine.SetCharacter(2, MonsterVorn::FromCardId(row->VornId),
                                                  std::exchange(isLeader, false));
    // A member numbered 0 has no enemy behind it to take the row's values.
    if (member && member->enemyNo != 0) member->enemyClass().SetSoloDuelParam(*row);
  }
  engine.SetFormation(2, FORMATION::TYPE::FIXNUMBER);
}

}  // namespace

bool Match::SetUp(PVPEngine& engine) const {
  engine.ResetGame();
  engine.ResetDungeon();
  if (!engine.CreateStage({.stageId = stageId, .seed = seed})) return false;
  SetRule(engine);
  AddParties(engine);
  if (!engine.SetTakeField({1, 2})) return false;
  Begin(engine);
  return true;
}

void Match::SetRule(PVPEngine& engine) const {
  std::string mode(Configure::Get("PVP.Rule.TurnMode", "ROUNDROBIN"));
  const auto& stage = engine.Floor().stageData;
  // The stage's own TurnMode wins over the configured one, but only as a string inside a JSON
  // object.
  if (stage && stage->DriverParam.starts_with('{')) {
    const auto own = SkillJson::Member(SkillJson::Parse(stage->DriverParam), "TurnMode");
    if (own && own->is_string()) mode = own->get<std::string>();
  }
  engine.SetRule(Rule::BATTLETYPE::TEAMDEATHMATCH, Rule::TurnTypeOf(mode), maxTurn);
}

void Match::AddParties(PVPEngine& engine) const {
  // Written for both kinds of battle, since IsSoloDuel answers from it.
  engine.IsCoverParty = isTower;
  AddParty(engine, 1, parties[0]);
  if (!isTower) {
    AddParty(engine, 2, parties[1]);
    engine.OverKillReset();
    return;
  }
  AddTowerTeam(engine, stageId);
  for (const auto& vorn : friends) {
    if (vorn) engine.SetCoverCharacter(1, vorn);
  }
  // Comes last, when party 1 and its friends have been added.
  engine.PopInfo(carried);
}

void Match::Begin(PVPEngine& engine) const {
  engine.UnificationRule(isTower);
  engine.UseBootSkill(isTower);
  engine.FriendBoost(isTower);
  // The gains above are given before the order of turns is fixed.
  engine.StartRule();
  engine.StartStage();
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.PvpEnginePreStart");
}

}  // namespace RoguePVP
