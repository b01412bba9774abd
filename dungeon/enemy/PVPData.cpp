/*
 * Keeps a fighter's tallies in a party battle and turns what happens into charge for skills. The
 * CountUp methods all go through Count, which raises one tally, then charges the fighter, the rest
 * of its party and the other party. The amounts come from the configuration through
 * ReadChargeSettings, and the other fighters are reached through the running PartyBattle. Apart
 * from this charge, skillTurn counts down the turns that the skill's own data prescribes.
 */
#include "dungeon/enemy/PVPData.h"

#include "account/MonsterVorn.h"
#include "dungeon/enemy/World.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "masterdata/tables/vorn/PvpSkill.h"

namespace RogueLib {
namespace {

struct ChargeSetting {
  const char* name;
  int PVPData::*amount;
  int fallback;
};

// Each name serves twice: "Attack" is read from PVP.Correction.ChargeSkill.Attack and offered to
// scripts as chargeSkillbyAttack. Renaming one changes both; the number applies when the
// configuration has no value.
constexpr ChargeSetting kChargeSettings[] = {
    {"Attack", &PVPData::chargeSkillbyAttack, 10},
    {"AttackCritical", &PVPData::chargeSkillbyAttackCritical, 10},
    {"Damage", &PVPData::chargeSkillbyDamage, 0},
    {"DamageCritical", &PVPData::chargeSkillbyDamageCritical, 0},
    {"PartyAttack", &PVPData::chargeSkillbyPartyAttack, 5},
    {"PartyAttackCritical", &PVPData::chargeSkillbyPartyAttackCritical, 5},
    {"PartyDamage", &PVPData::chargeSkillbyPartyDamage, 0},
    {"PartyDamageCritical", &PVPData::chargeSkillbyPartyDamageCritical, 0},
    {"SpecialAttack", &PVPData::chargeSkillbySpecialAttack, 10},
    {"PartySpecialAttack", &PVPData::chargeSkillbyPartySpecialAttack, 5},
    {"PartySpecialDamage", &PVPData::chargeSkillbyPartySpecialDamage, 5},
    {"PartyDead", &PVPData::chargeSkillbyPartyDead, 5},
    {"EnemyDead", &PVPData::chargeSkillbyEnemyDead, 5},
    {"Kill", &PVPData::chargeSkillbyKill, 0},
    {"EnemyUseSkill", &PVPData::chargeSkillbyEnemyUseSkill, 0},
};

// The exception is recognised by address, and null leaves nobody out. Without a party battle, or
// with a power of 0, nothing happens.
void ChargeMembers(int partyNo, int power, const PVPData* except) {
  PartyBattle* battle = run::Party();
  if (!battle || power == 0) return;
  for (EnemyClass* member : battle->FindInParty(partyNo)) {
    if (&member->pvpData != except) member->pvpData.skillPowerCharge(power);
  }
}

}  // namespace

void PVPData::ReadChargeSettings() {
  for (const ChargeSetting& setting : kChargeSettings) {
    this->*setting.amount = Configure::GetInt(
        std::string("PVP.Correction.ChargeSkill.") + setting.name, setting.fallback);
  }
}

std::shared_ptr<Master::PvpSkill> PVPData::Skill() const { return vorn ? vorn->PvpSkill : nullptr; }

// Stops at 0 and leaves the -1 of a fighter without a skill untouched. An outside fighter counts
// down only while IsUsePvpSkill is set.
void PVPData::skillTurnCountDown() {
  if (outside && !IsUsePvpSkill) return;
  if (skillTurn > 0) --skillTurn;
}

// The log comes before the assignment and so shows the count that is being given up, not the new
// one.
void PVPData::resetSkillTurn() {
  if (enemyNo != 0) {
    world::DevLog("[POINT] enemyNo:" + std::to_string(enemyNo) + " _skillTurn -> " +
                  std::to_string(skillTurn));
  }
  const auto skill = Skill();
  skillTurn = skill ? skill->ChargeTurn : -1;
}

void PVPData::skillPowerChargeParty(int val) { ChargeMembers(partyNo, val, this); }
// Party 1 charges party 2, and any other number charges party 1. Nobody needs to be left out, as
// the caller is not in that party.
void PVPData::skillPowerChargeEnemy(int val) { ChargeMembers(partyNo == 1 ? 2 : 1, val, nullptr); }

// The fighter is charged directly and then left out of its party's share, so it is not paid twice.
// With the fallback amounts, a special attack gives 10 to itself, 5 to each companion and 5 to
// each opponent.
void PVPData::Count(int& tally, int ownPower, int partyPower, int otherPartyPower) {
  ++tally;
  skillPowerCharge(ownPower);
  skillPowerChargeParty(partyPower);
  skillPowerChargeEnemy(otherPartyPower);
}

void PVPData::attackCountUp() {
  Count(attackCount, chargeSkillbyAttack, chargeSkillbyPartyAttack, 0);
}
void PVPData::criticalCountUp() {
  Count(criticalCount, chargeSkillbyAttackCritical, chargeSkillbyPartyAttackCritical, 0);
}
void PVPData::damageCountUp() {
  Count(damageCount, chargeSkillbyDamage, chargeSkillbyPartyDamage, 0);
}
void PVPData::criticalDamageCountUp() {
  Count(criticalDamageCount, chargeSkillbyDamageCritical, chargeSkillbyPartyDamageCritical, 0);
}
void PVPData::specialCountUp() {
  Count(specialCount, chargeSkillbySpecialAttack, chargeSkillbyPartySpecialAttack,
        chargeSkillbyPartySpecialDamage);
}
void PVPData::killCountUp() {
  Count(killCount, chargeSkillbyKill, chargeSkillbyPartyDead, chargeSkillbyEnemyDead);
}
void PVPData::useSkillCountUp() { Count(useSkillCount, 0, 0, chargeSkillbyEnemyUseSkill); }

void PVPData::Register() {
  using D = PVPData;
  auto data = engine::Registry::Class<D>("RogueLib.EnemyClass.PVPData");
  data.ForScripts()
      .Fields<&D::partyNo, &D::outside, &D::vorn, &D::IsLeader, &D::IsUseLeaderSkill,
              &D::IsUsePvpSkill, &D::IsAssistPvpSkill>();
  // Driven by the same table as ReadChargeSettings, so a new row there is both configured and
  // visible to scripts.
  for (const ChargeSetting& setting : kChargeSettings) {
    data.Field(std::string("chargeSkillby") + setting.name, setting.amount);
  }
  data.Fields<&D::yoDamage, &D::hiDamage, &D::attackCount, &D::criticalCount, &D::killCount,
              &D::useSkillCount, &D::damageCount, &D::criticalDamageCount, &D::specialCount,
              &D::chargedSkillPower, &D::skillTurn>()
      .Operations<&D::skillTurnCountDown, &D::resetSkillTurn, &D::skillPowerCharge,
                  &D::clearChargedSkillPower, &D::skillPowerChargeParty, &D::skillPowerChargeEnemy,
                  &D::attackCountUp, &D::criticalCountUp, &D::damageCountUp,
                  &D::criticalDamageCountUp, &D::specialCountUp, &D::killCountUp,
                  &D::useSkillCountUp, &D::yoDamageAdd, &D::hiDamageAdd>();
}

}  // namespace RogueLib
