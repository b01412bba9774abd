#pragma once

#include <memory>

#include "account/MonsterVorn.h"
#include "dungeon/enemy/EnemyClass.h"
#include "masterdata/tables/dungeon/Enemy.h"

namespace RogueLib {

// An enemy on no floor, for the arithmetic of hits: 100 hit points, and two limit breaks.
inline void MakeFighter(EnemyClass& fighter) {
  fighter.Reset();
  fighter.hitPoint = fighter.maxHitPoint = 100;
  fighter.excelEnemyData = std::make_shared<Master::Enemy>();
  fighter.excelEnemyData->CriticalDamageRate = 100;
  fighter.pvpData.vorn = std::make_shared<MonsterVorn>();
  fighter.pvpData.vorn->LimitBreakCount = 2;
}

}  // namespace RogueLib
