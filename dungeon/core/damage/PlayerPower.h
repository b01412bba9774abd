#pragma once

#include <array>
#include <optional>

#include "dungeon/core/characters/ElementType.h"

namespace RogueLib {

// An equipped vorn as the damage formulas see it: its own values, and what the equipped armaments
// add.
struct VornPower {
  int attack = 0;
  int defense = 0;
  ELEMENT::TYPE element = ELEMENT::TYPE::NONE;
  bool bursted = false;

  float weaponBonus = 1;   // a weapon of the vorn's element
  float attackFactor = 1;  // the weapons' abilities
  float attackPlus = 0;
  float shieldBonus = 1;  // the same of the shields
  float defenseFactor = 1;
  float defensePlus = 0;
};

// What the player's run brings into a hit. The player side fills it in from vorns, armaments and
// bonuses.
struct PlayerPower {
  template <class T>
  using PerElement = std::array<T, ELEMENT::kElementCount>;

  std::array<std::optional<VornPower>, 3> vorns;  // by slot

  // Bonuses of skills and of items.
  int attack = 0;
  int attackItem = 0;
  int defense = 0;
  int defenseItem = 0;

  int armamentAttack = 0;
  int armamentDefense = 0;
  ELEMENT::TYPE weaponElement = ELEMENT::TYPE::NONE;  // of the first weapon

  int braveChainCount = 0;
  float braveChainBonus = 0;  // for the whole chain

  // By element, NONE to DARK.
  PerElement<float> vornFactor = {1, 1, 1, 1, 1, 1};  // timed, on vorns' hits on such an enemy
  PerElement<float> resistance = {1, 1, 1, 1, 1, 1};  // on damage by such an enemy
  PerElement<int> elementAttack = {100, 100, 100, 100, 100, 100};  // items, in percent
  PerElement<int> elementDefense = {100, 100, 100, 100, 100, 100};
};

}  // namespace RogueLib
