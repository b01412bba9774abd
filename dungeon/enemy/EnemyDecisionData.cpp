/*
 * Holds what an enemy has measured about its opponent and the attack it has settled on.
 * GatherInformation first clears the last decision through Reset, then measures again only when
 * one of the two has changed cells. The skill fields and directions written after that form the
 * new decision, and isBootSkill and isAttack read it from the two directions, where NONE means no
 * attack.
 */
#include "dungeon/enemy/EnemyDecisionData.h"

#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/enemy/EnemyClass.h"
#include "engine/object/Registry.h"
#include "foundation/text/Text.h"

namespace RogueLib {

void EnemyDecisionData::Reset(bool fillResetFlag) {
  // Forced, because the lock is released only further down: an unforced cancel would leave a
  // locked skill's command and direction standing.
  CancelBootSkill(true);
  directionAttackDirect = DIRECTION::NONE;
  bootSkillOption = 0;
  bootSkillHaveNothingToDoWithPlayerView = false;
  bootSkillHaveNothingToDoWithPlayerAdjoin = true;
  isCounterAttackFlag = isCheckAttackFlag = isTargetViewFlag = false;
  isSpecialBootSkill = isLockBootSkill = false;
  if (!fillResetFlag) return;
  isKeepDistanceMode = distanceToPlayer = rangeToPlayer = 0;
  isSameRoomFlag = isLineOfFireForPlayerOnly = isLineOfFireForPlayerAndEnemy = false;
}

void EnemyDecisionData::GatherInformation(const EnemyClass& master, const CharacterData& target) {
  // Must be compared before the old cells are overwritten below. While both stand still,
  // Reset(false) keeps the earlier distances and lines of fire.
  const bool hasMoved = oldEnemyPosition != master.position || oldPlayerPosition != target.position;
  Reset(hasMoved);
  if (hasMoved) {
    const auto hasLine = [&](bool through) {
      return master.IsLineOfFireTarget(target, kFireRange, true, true, through) != DIRECTION::NONE;
    };
    oldEnemyPosition = master.position;
    oldPlayerPosition = target.position;
    isSameRoomFlag = master.IsSameRoomTarget(target);
    distanceToPlayer = master.CalcRangeTarget(target, true);
    rangeToPlayer = master.CalcRangeTarget(target, false);
    isLineOfFireForPlayerOnly = hasLine(true);
    // The second line is traced only if the first exists, so this flag implies
    // isLineOfFireForPlayerOnly.
    isLineOfFireForPlayerAndEnemy = isLineOfFireForPlayerOnly && hasLine(false);
  }
  // Renewed even when nobody has moved, since Reset has just cleared it.
  isTargetViewFlag = !target.IsInvisible();
  bootSkillHaveNothingToDoWithPlayerView = master.IsDriverParam("SKILLPLAYERINVISIBLE");
  bootSkillHaveNothingToDoWithPlayerAdjoin = !master.IsDriverParam("NotSKILLDIRECTATTACK");
}

// Leaves bootSkillOption, the lock and the direct blow alone, so an enemy whose skill is dropped
// can still strike.
void EnemyDecisionData::CancelBootSkill(bool forceFlag) {
  if (isLockBootSkill && !forceFlag) return;
  directionAttackSkill = DIRECTION::NONE;
  bootSkillCommand.clear();
  bootSkillSound.clear();
  bootSkillName.clear();
  bootSkillRate = 0;
}

// Reads the command as pairs of word and number. With "SLEEP,3,BIND,2", BIND is found at index 2
// and gives 2. An absent word gives 0, while a number that cannot be read keeps the old option.
void EnemyDecisionData::SetOption(std::string_view name) {
  if (IsSkillJson()) return;
  const std::vector<std::string_view> pieces = Split(Trim(bootSkillCommand), ",");
  for (size_t i = 0; i + 1 < pieces.size(); i += 2) {
    if (pieces[i] != name) continue;
    bootSkillOption = ToInt32(pieces[i + 1]).value_or(bootSkillOption);
    return;
  }
  bootSkillOption = 0;
}

void EnemyDecisionData::ForceSkill(std::string command) {
  bootSkillCommand = std::move(command);
  bootSkillRate = 100;
}

// Not a mere question: with an empty command it clears the skill's direction, which can also turn
// isAttack false.
bool EnemyDecisionData::isBootSkill() {
  if (bootSkillCommand.empty()) directionAttackSkill = DIRECTION::NONE;
  return directionAttackSkill != DIRECTION::NONE;
}

bool EnemyDecisionData::isAttack() const {
  return directionAttackDirect != DIRECTION::NONE || directionAttackSkill != DIRECTION::NONE;
}

void EnemyDecisionData::SetIsAttack(bool value) {
  if (!value) directionAttackDirect = directionAttackSkill = DIRECTION::NONE;
}

std::string EnemyDecisionData::ToString() const {
  return "DA:" + std::string(DIRECTIONExtension::ToName(directionAttackDirect)) +
         " SA:" + std::string(DIRECTIONExtension::ToName(directionAttackSkill)) +
         " skillRate:" + std::to_string(bootSkillRate);
}

void EnemyDecisionData::Register() {
  using D = EnemyDecisionData;
  engine::Registry::Class<D>("RogueLib.EnemyDecisionData")
      .ForScripts()
      .Fields<&D::oldPlayerPosition, &D::oldEnemyPosition, &D::directionAttackDirect,
              &D::directionAttackSkill, &D::bootSkillCommand, &D::bootSkillSound, &D::bootSkillName,
              &D::bootSkillRate, &D::bootSkillOption, &D::bootSkillHaveNothingToDoWithPlayerView,
              &D::bootSkillHaveNothingToDoWithPlayerAdjoin, &D::isCounterAttackFlag,
              &D::isCheckAttackFlag, &D::distanceToPlayer, &D::rangeToPlayer, &D::isSameRoomFlag,
              &D::isLineOfFireForPlayerOnly, &D::isLineOfFireForPlayerAndEnemy,
              &D::isTargetViewFlag, &D::isKeepDistanceMode, &D::isLockBootSkill,
              &D::isSpecialBootSkill>()
      .Property<&D::isBootSkill>("isBootSkill")
      .Property<&D::isAttack, &D::SetIsAttack>("isAttack")
      .Operations<&D::Reset, &D::GatherInformation, &D::CancelBootSkill, &D::SetOption,
                  &D::ToString>();
}

}  // namespace RogueLib
