#pragma once

// What the source files of this folder share. Not for others.

#include <string>
#include <string_view>

#include "dungeon/Run.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "masterdata/tables/dungeon/Enemy.h"

namespace RogueLib::world {

inline bool CanStandOn(WALKFLY walkfly, const MAP::FLOOR& cell) {
  return cell.floorBit == FLOOR::TYPE::FLOOR ||
         (cell.floorBit == FLOOR::TYPE::WATER && walkfly == WALKFLY::FLY);
}

inline int SquaredDistance(const POINT& a, const POINT& b) {
  const POINT step = a - b;
  return step.x * step.x + step.y * step.y;
}

std::shared_ptr<Master::Enemy> EnemyRow(int id);  // none without one

// What a developer's switch asks to be told.
bool IsDev();
void DevLog(std::string_view line);

// A command about this enemy where it stands, not queued yet.
COMMAND::DATA About(const EnemyClass& enemy, COMMAND::ACTION action, MessageCode message = {},
                    std::string params = {}, std::string data = {});

// A hit of the player's side, which the scene shows from his cell.
COMMAND::DATA HitOn(const EnemyClass& enemy, COMMAND::ACTION action, Message message,
                    std::string params = {}, std::string data = {});
JsonText HitPoints(const EnemyClass& enemy);  // the player's and its own, for the gauges

void ShowWaking(const EnemyClass& enemy);
void ShowBombSwitched(const EnemyClass& bomb);  // it falls dormant, or wakes
void ShowInvincible(const EnemyClass& enemy);
void ShowEnchantName(const EnemyClass& enemy);
void PlaySound(const EnemyClass& enemy, std::string_view soundName);
void AnnounceSoul(const MonsterVorn& vorn, const Master::PassiveSkill& skill);

void StopPlayer();                           // an attack ends his walk
void NoteAttacker(const EnemyClass& enemy);  // he turns to the first one who has hit him

// The player notes by how many fifths of its hit points a killing hit went too far.
void CountOverkill(const EnemyClass& enemy, int hitPointsBefore, int damage);

}  // namespace RogueLib::world
