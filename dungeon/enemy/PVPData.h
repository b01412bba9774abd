#pragma once

#include <cstdint>
#include <memory>

class MonsterVorn;

namespace Master {
class PvpSkill;
}

namespace RogueLib {

// What a member of a party battle has beyond an enemy of the dungeon: its party, its vorn, how near
// its party-battle skill is to being ready, and its tallies. Each tally also hands out skill power.
class PVPData {
 public:
  int enemyNo = 0;       // of its member, once that has joined a battle
  int partyNo = 0;       // 0 for a monster of the stage
  bool outside = false;  // a cover member, off the field
  std::shared_ptr<MonsterVorn> vorn;
  bool IsLeader = false;
  bool IsUseLeaderSkill = false;
  bool IsUsePvpSkill = false;     // its skill has fired
  bool IsAssistPvpSkill = false;  // the player has asked this cover member to fire

  // The power that each tally hands out; see ReadChargeSettings.
  int chargeSkillbyAttack = 0;
  int chargeSkillbyAttackCritical = 0;
  int chargeSkillbyDamage = 0;
  int chargeSkillbyDamageCritical = 0;
  int chargeSkillbyPartyAttack = 0;
  int chargeSkillbyPartyAttackCritical = 0;
  int chargeSkillbyPartyDamage = 0;
  int chargeSkillbyPartyDamageCritical = 0;
  int chargeSkillbySpecialAttack = 0;
  int chargeSkillbyPartySpecialAttack = 0;
  int chargeSkillbyPartySpecialDamage = 0;
  int chargeSkillbyPartyDead = 0;
  int chargeSkillbyEnemyDead = 0;
  int chargeSkillbyKill = 0;
  int chargeSkillbyEnemyUseSkill = 0;

  int64_t yoDamage = 0;  // dealt
  int64_t hiDamage = 0;  // taken
  int attackCount = 0;
  int criticalCount = 0;
  int killCount = 0;
  int useSkillCount = 0;
  int damageCount = 0;
  int criticalDamageCount = 0;
  int specialCount = 0;

  int chargedSkillPower = 0;  // charge mode "GAUGE"
  int skillTurn = -1;         // charge mode "TURN": turns to wait; -1 without a skill

  void ReadChargeSettings();                        // when a member joins a battle
  std::shared_ptr<Master::PvpSkill> Skill() const;  // of its vorn, or none

  void skillTurnCountDown();
  void resetSkillTurn();
  void skillPowerCharge(int val) { chargedSkillPower += val; }
  void clearChargedSkillPower() { chargedSkillPower = 0; }
  void skillPowerChargeParty(int val);  // the other field members of its party
  void skillPowerChargeEnemy(int val);  // the field members of the other party

  void attackCountUp();
  void criticalCountUp();
  void damageCountUp();
  void criticalDamageCountUp();
  void specialCountUp();
  void killCountUp();
  void useSkillCountUp();
  void yoDamageAdd(int value) { yoDamage += value > 0 ? value : 0; }
  void hiDamageAdd(int value) { hiDamage += value > 0 ? value : 0; }

  static void Register();

 private:
  void Count(int& tally, int ownPower, int partyPower, int otherPartyPower);
};

}  // namespace RogueLib
