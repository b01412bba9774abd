#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// One kind of enemy: what it can take and deal, how it behaves, what it drops. Read on first use.
class Enemy : public RowOf<Enemy>, public std::enable_shared_from_this<Enemy> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, int32_t, CardId);
  COLUMN(4, std::string, RaceType);
  COLUMN(5, std::string, Attribute);
  COLUMN(6, std::string, DriverParam);
  COLUMN(7, int32_t, HitPoint);
  COLUMN(8, int32_t, Agility);
  COLUMN(9, int32_t, AttackRate);
  COLUMN(10, int32_t, AttackDice);
  COLUMN(11, int32_t, AttackCount);
  COLUMN(12, int32_t, AttackAdjust);
  COLUMN(13, std::string, AttackSoundName);
  COLUMN(14, int32_t, CriticalDamageRate);
  COLUMN(15, std::string, EnchantAttackName);
  COLUMN(16, int32_t, EnchantAttackStatusRate);
  COLUMN(17, std::string, EnchantAttackCommand);
  COLUMN(18, std::string, EnchantAttackSoundName);
  COLUMN(19, std::string, SkillAttackName);
  COLUMN(20, int32_t, SkillAttackRate);
  COLUMN(21, std::string, SkillAttackCommand);
  COLUMN(22, std::string, SkillAttackSoundName);
  COLUMN(23, int32_t, DefenseDice);
  COLUMN(24, int32_t, DefenseCount);
  COLUMN(25, int32_t, DefenseAdjust);
  COLUMN(26, std::string, DefenseSoundName);
  COLUMN(27, std::string, EnchantDefenseName);
  COLUMN(28, int32_t, EnchantDefenseStatusRate);
  COLUMN(29, std::string, EnchantDefenseCommand);
  COLUMN(30, std::string, EnchantDefenseSoundName);
  COLUMN(31, int32_t, CriticalLotsCount);
  COLUMN(32, int32_t, CriticalHitRate);
  COLUMN(33, int32_t, Experience);
  COLUMN(34, std::string, DeadSoundName);
  COLUMN(35, std::string, DropItem255);  // ParseWeightedNames, out of 255
  COLUMN(36, std::string, DropVorn255);
  COLUMN(37, std::string, DropGold);  // "10" or "10-15"
  COLUMN(38, int32_t, SleepRate);
  COLUMN(39, int32_t, DeepsleepRate);
  COLUMN(40, int32_t, MoveWaitCounter);
  COLUMN(41, int32_t, MoveAdditonalTacticalPoint);
  COLUMN(42, int32_t, AttackAdditionalTacticalPoint);
  COLUMN(43, int32_t, PrefabId);
  COLUMN(44, std::string, Property);
  COLUMN(45, std::string, ExtraData);
  COLUMN(46, int32_t, HaveItemNo);
  COLUMN(47, std::string, NameZhTw);
  COLUMN(48, std::string, NameZhHk);
  COLUMN(49, std::string, NameEn);
  COLUMN(50, std::string, EnchantAttackNameZhTw);
  COLUMN(51, std::string, SkillAttackNameZhTw);
  COLUMN(52, std::string, EnchantAttackNameEn);
  COLUMN(53, std::string, SkillAttackNameEn);

  // The row as a spawn entry wants it: "1.5" scales its stats and gold, "s", "d" and "a" among it
  // have it start asleep, deeply asleep or awake. A rate that says nothing gives this very row.
  std::shared_ptr<Enemy> UpdateMagnification(std::string_view rateString);
};

}  // namespace Master
