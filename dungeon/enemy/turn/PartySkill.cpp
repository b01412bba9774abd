// The party-battle skill of a member's vorn: when it is ready, and how it goes off.

#include "dungeon/enemy/World.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "masterdata/tables/vorn/PvpSkill.h"

namespace RogueLib {
namespace {

bool IsProvision(const Json& entry) {
  return entry.is_object() && (!entry.contains("prob") || entry["prob"].is_number_integer());
}

// The entries under "provided"; none when they are missing or malformed.
const Json* ProvisionsOf(const Json& skill) {
  const auto entries = skill.find("provided");
  if (entries == skill.end()) return nullptr;
  if (entries->is_array() && std::all_of(entries->begin(), entries->end(), IsProvision)) {
    return &*entries;
  }
  world::DevLog("<color=red><b>PVPスキル展開エラー</b></color>");
  return nullptr;
}

}  // namespace

bool EnemyClass::providedPvpSkill(const Json&) {
  const auto skill = pvpData.Skill();
  if (!skill) return false;
  const std::string_view mode = Configure::Get("PVP.Rule.ChargeSkillMode", "");
  if (mode == "GAUGE") return pvpData.chargedSkillPower >= skill->Charge;
  if (mode != "TURN" || pvpData.skillTurn != 0) return false;
  if (PartyBattle* battle = run::Party()) battle->CountReadySkill(enemyNo, skill->Charge);
  return true;
}

bool EnemyClass::IsProvidedPvpSkill() {
  const auto skill = pvpData.Skill();
  if ((pvpData.IsUsePvpSkill && !pvpData.outside) || !skill || !skill->ParamJson()) return false;
  if (IsConfuse() || IsHallucinatory() || IsSilence() || IsSleepParalysis() || !DoNotSleep()) {
    return false;
  }
  if (pvpData.outside && !pvpData.IsUsePvpSkill) return pvpData.IsAssistPvpSkill;

  const Json* provisions = ProvisionsOf(*skill->ParamJson());
  if (!provisions) return false;
  for (const Json& entry : *provisions) {
    // A cover member that has fired does not again, ready or not.
    if (!providedPvpSkill(entry) || pvpData.outside) return false;
    if (!run::Dice().Probability(entry.value("prob", 100))) return false;
  }
  return true;
}

// In the over-kill turn each of those who were drawn fires once.
bool EnemyClass::TakeOverKillTurn() {
  return pvpData.Skill() && std::erase(run::Party()->OverKillNoList, enemyNo) > 0;
}

// False when its script calls it off.
bool EnemyClass::BootPvpSkill() {
  const auto skill = pvpData.Skill();
  run::Party()->IsUsedPvpSkill = true;
  decision.GatherInformation(*this, PlayerData());
  decision.isSpecialBootSkill = true;
  decision.ForceSkill(skill->ParamJson() ? skill->ParamJson()->dump() : "");
  if (!pvpData.outside) {
    pvpData.skillPowerChargeParty(skill->GiveAmount);
    pvpData.clearChargedSkillPower();
  }
  FuncLuaWithPlayer("OverridePvpSkillCommand");
  if (!decision.isSpecialBootSkill) {
    decision.bootSkillCommand.clear();
    decision.bootSkillRate = 0;
  }
  return decision.isSpecialBootSkill;
}

bool EnemyClass::CheckPVPExecuteCoverAttack() {
  const PartyBattle* battle = run::Party();
  if (!battle) return false;
  const bool isCalled = (battle->IsOverKillMode && TakeOverKillTurn()) || IsProvidedPvpSkill();
  if (!isCalled || !BootPvpSkill()) return false;
  coverDecision = decision;
  return true;
}

void EnemyClass::BootPVPExecuteCoverAttack() {
  decision = coverDecision;
  TurnAttack(false);
  decision = coverDecision = {};
  pvpData.IsUsePvpSkill = true;
  pvpData.resetSkillTurn();
}

}  // namespace RogueLib
