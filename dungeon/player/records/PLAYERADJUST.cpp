/*
 * Clears the adjustments in three steps, from the percentages up to a full reset, and registers
 * them for scripts.
 */
#include "dungeon/player/records/PLAYERADJUST.h"

#include "engine/object/Registry.h"

namespace RogueLib::PLAYER {

void PLAYERADJUST::Reset(bool isReset, bool isContinue) {
  if (isReset) maxHP = 0;
  // Reset(true, true) therefore clears maxHP but keeps maxHP2 and the attack and defense values.
  if (isReset && !isContinue) maxHP2 = attack = attackItem = defense = defenseItem = 0;
  satiety = critical = miss = sneak = cureRate = getGold = 0;
}

void PLAYERADJUST::Register() {
  using A = PLAYERADJUST;
  engine::Registry::Class<A>("RogueLib.PLAYER.PLAYERADJUST")
      .ForScripts()
      .Fields<&A::maxHP, &A::maxHP2, &A::satiety, &A::attack, &A::attackItem, &A::defense,
              &A::defenseItem, &A::critical, &A::miss, &A::sneak, &A::cureRate, &A::getGold>()
      .Operations<&A::Reset>();
}

}  // namespace RogueLib::PLAYER
