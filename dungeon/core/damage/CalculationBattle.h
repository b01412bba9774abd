#pragma once

#include <array>

#include "dungeon/core/damage/DamageInfo.h"
#include "dungeon/core/damage/PlayerPower.h"

namespace RogueLib {

class CharacterData;
class EnemyClass;

// The arithmetic of every hit. Specials and enemies ask for the damage of the player on an enemy,
// of an enemy on the player, or of any character on another, and hand it to the target.
//
// Stored battles depend on the last digit: single precision throughout, each step rounded as
// written, and exactly one draw of the run for each attacker (for the player: for each vorn),
// whatever the settings say.
class CalculationBattle {
 public:
  // How an attacking element stands to a defending one: weak, neutral, strong.
  static constexpr int ELEMENT_AMPLIFIER[ELEMENT::kElementCount][ELEMENT::kElementCount] = {
      {1, 1, 1, 1, 1, 1},  // NONE
      {1, 1, 0, 2, 1, 1},  // FIRE
      {1, 2, 1, 0, 1, 1},  // WATER
      {1, 0, 2, 1, 1, 1},  // TREE
      {1, 1, 1, 1, 1, 2},  // LIGHT
      {1, 1, 1, 1, 2, 1},  // DARK
  };
  static int Matchup(ELEMENT::TYPE from, ELEMENT::TYPE to);  // neutral for what is no element

  // The damage curve. adj_rand is a percentage. With from_def, the attacker's own defense counts
  // half.
  static float calcDamage(float atk, float def, int adj_rand, int from_def = -1);

  static float ElementAmplifier(ELEMENT::TYPE from, ELEMENT::TYPE to, bool toPlayer = false);

  // One vorn's share of the player's attack.
  static DamageInfo CalcDamagePlayerToEnemyByBurstVorn(const VornPower& vorn,
                                                       const EnemyClass& enemy, bool isCritical);

  // The player's attack: the whole of it, then the shares of the bursted vorns by slot, which are
  // in the whole as well.
  static std::array<DamageInfo, 4> CalcDamagesToEnemy(const EnemyClass& enemy,
                                                      bool critical = false);
  static std::array<DamageInfo, 4> CalcDamagesToEnemy(const PlayerPower& power,
                                                      const EnemyClass& enemy,
                                                      bool critical = false);
  static int CalcTotalDamageToEnemy(const EnemyClass& enemy, bool critical = false);

  static DamageInfo CalcDamageEnemyToPlayer(const EnemyClass& enemy, bool isCritical);
  static DamageInfo CalcDamageEnemyToPlayer(const EnemyClass& enemy, const PlayerPower& power,
                                            bool isCritical);

  // Enemies among themselves, and every hit of a party battle. Only enemies are critical here.
  static DamageInfo CalcDamage(const CharacterData& from, const CharacterData& to, bool isCritical);
};

}  // namespace RogueLib
