#pragma once

// The player in a fight: what his vorns and armaments add to him, their passive skills, his kills,
// the brave chain and the bursts, and all that strikes him. These are calls of PlayerManager, which
// lists them with their files; only the summary below is a class of its own, since the screens
// outside the dungeon show it too.

#include <span>
#include <string>

#include "dungeon/core/characters/ElementType.h"
#include "dungeon/player/records/ARMAMENT.h"
#include "dungeon/player/records/VORN.h"
#include "foundation/json/JsonFwd.h"

enum class ArmKind : int32_t;

namespace RogueLib {
class CharacterData;
}

namespace Master {

// What a team of vorns and armaments brings into a fight. Made anew whenever it is needed.
class PlayerElementInfo {
 public:
  using VORN = RogueLib::PLAYER::VORN;
  using Armaments = std::span<const RogueLib::PLAYER::ARMAMENT>;

  int vorn_hp = 0;
  int vorn_attack = 0;
  int vorn_defense = 0;
  int vorn_burst_count = 0;
  int arm_hp = 0;
  int arm_attack = 0;
  int arm_defense = 0;
  int vorn_attack2 = 0;  // with the bonus for armaments of the vorn's own element
  int vorn_defense2 = 0;

  // Resistances in percent: damage of the element is divided by (100 + this) / 100.
  float fire = 0;
  float water = 0;
  float tree = 0;
  float light = 0;
  float dark = 0;

  static PlayerElementInfo Create();        // of the player in the dungeon
  static PlayerElementInfo CreateOnHome();  // of what the account has equipped
  static PlayerElementInfo makeInfo(std::span<const VORN> vorns, Armaments armaments);

  float Item(int i) const;  // the resistances, from 0
  float DamageFactor(RogueLib::ELEMENT::TYPE element) const;
  std::string ToString() const;

  // Whether damage may be divided by this. The first time that it may not is logged.
  static bool IsDivisor(float value);

  // For one vorn: an armament of its element; the abilities' factor; their flat bonus.
  static float GetVornArmamentBonusAmp(ArmKind kind, const VORN& vorn, Armaments armaments);
  static float GetVornArmamentAbilityAttackAmp1(const VORN& vorn, Armaments armaments);
  static float GetVornArmamentAbilityAttackAmp2(const VORN& vorn, Armaments armaments);
  static float GetVornArmamentAbilityDefenseAmp1(const VORN& vorn, Armaments armaments);
  static float GetVornArmamentAbilityDefenseAmp2(const VORN& vorn, Armaments armaments);

  // Of the player in the dungeon.
  static float GetDamageFloorArmamentAbilityAmp(RogueLib::ELEMENT::TYPE element);
  static int GetArmamentAttack();
  static int GetArmamentSwordElement();
  static int GetArmamentShieldElement();
  static bool FindArmamentId(const Json& armIds);  // each of these, and each once
  static void GetArmamentImageId(int& swordImageId, int& shieldImageId);
  static std::string GetArmamentHitEffectName();

  static void Register();
};

}  // namespace Master
