#pragma once

#include <string>
#include <string_view>

#include "dungeon/core/grid/POINT.h"

namespace RogueLib {

class CharacterData;
class EnemyClass;

// What an enemy knows of its opponent, and the attack that it has decided on. The hooks of its
// script change the decision by writing these fields.
class EnemyDecisionData {
 public:
  static constexpr int kFireRange = 5;  // of breath and arrows

  POINT oldPlayerPosition;  // the two cells for which the distances below hold
  POINT oldEnemyPosition;

  DIRECTION directionAttackDirect = DIRECTION::NONE;
  DIRECTION directionAttackSkill = DIRECTION::NONE;

  // A skill's JSON, the word of a fixed skill, or effects on the player such as "SLEEP,3".
  std::string bootSkillCommand;
  std::string bootSkillSound;
  std::string bootSkillName;
  int bootSkillRate = 0;  // the chance that the skill replaces the blow
  int bootSkillOption = 0;
  bool bootSkillHaveNothingToDoWithPlayerView = false;   // also at an invisible opponent
  bool bootSkillHaveNothingToDoWithPlayerAdjoin = true;  // also at an adjacent one

  bool isCounterAttackFlag = false;  // free for scripts
  bool isCheckAttackFlag = false;    // near enough to think of attacking
  int distanceToPlayer = 0;          // 2 for a neighbour behind a corner
  int rangeToPlayer = 0;             // whatever stands between
  bool isSameRoomFlag = false;
  bool isLineOfFireForPlayerOnly = false;
  bool isLineOfFireForPlayerAndEnemy = false;
  bool isTargetViewFlag = false;  // the opponent is not invisible

  static constexpr int kApproach = 1;
  static constexpr int kKeepAway = 2;
  int isKeepDistanceMode = 0;

  bool isLockBootSkill = false;     // only a forced cancel drops the skill
  bool isSpecialBootSkill = false;  // goes off even when the opponent is dead

  void Reset(bool fillResetFlag);  // with the flag, the distances as well
  void GatherInformation(const EnemyClass& master, const CharacterData& target);
  void CancelBootSkill(bool forceFlag);
  void SetOption(std::string_view name);  // the number after this word of the command

  void ForceSkill(std::string command);  // this one, without a roll

  bool IsSkillJson() const { return bootSkillCommand.starts_with('{'); }
  bool isBootSkill();  // drops the skill's direction when there is no command
  bool isAttack() const;
  void SetIsAttack(bool value);  // only false does something

  std::string ToString() const;

  static void Register();
};

}  // namespace RogueLib
