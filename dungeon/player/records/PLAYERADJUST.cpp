#include "dungeon/player/records/PLAYERADJUST.h"

#include "engine/object/Registry.h"

namespace RogueLib::PLAYER {

void PLAYERADJUST::Reset(bool isReset, bool isContinue) {
  if (isReset) maxHP = 0;
  if (isReset && !isContinue) maxHP2 = attack = attackItem = defense = defenseItem = 0;
  satiety = critical = miss = sneak = cureRate = getGold = 0;
}

void PLAYERADJUST::Register() {
  using A = PLAYERADJUST;
  engine::Registry::Class<A>("RogueLib.PLAYER.PLAYERADJUST")
      .ForScripts()
      .Field("maxHP", &A::maxHP)
      .Field("maxHP2", &A::maxHP2)
      .Field("satiety", &A::satiety)
      .Field("attack", &A::attack)
      .Field("attackItem", &A::attackItem)
      .Field("defense", &A::defense)
      .Field("defenseItem", &A::defenseItem)
      .Field("critical", &A::critical)
      .Field("miss", &A::miss)
      .Field("sneak", &A::sneak)
      .Field("cureRate", &A::cureRate)
      .Field("getGold", &A::getGold)
      .Operation<&A::Reset>("Reset");
}

}  // namespace RogueLib::PLAYER
