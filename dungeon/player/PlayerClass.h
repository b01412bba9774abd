#pragma once

#include <string>
#include <string_view>

#include "dungeon/player/records/PlayerData.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"

enum class ArmKind : int32_t;

namespace RogueLib {

class PlayerManager;

// The player as specials and enemies meet him: a character like any other, who hands what happens
// to him on to the PlayerManager. Nothing that this class adds to the record is saved.
class PlayerClass final : public PLAYER::DATA {
 public:
  // What the decision of this turn has chosen.
  POINT saveAttackPosition;
  POINT saveNewPosition;
  DIRECTION saveNewDirection = DIRECTION::NONE;

  // Whom the player turns to by himself: his last target, and the first enemies that hit him in
  // this turn from next to him and from afar. 0 for nobody.
  int lastTargetEnemyNo = 0;
  int playerDamagedEnemyNo = 0;
  int playerDamagedRangeEnemyNo = 0;
  int playerDamagedRange = 0;

  bool isMoved = false;              // to another cell, in this turn
  bool isLockDirectionFlag = false;  // he keeps facing where he has shot
  bool isCounterSoulAttackFlag = false;

  PlayerClass();

  PlayerManager& m() const;

  void GoalForStageClear();
  void GoalForDungeonClear() { ResetStatusAilment(); }
  void ResetTarget();

  // The abilities of one kind on the equipped weapons or shields: the sum of their chances and
  // their number; and one roll of that sum.
  void _ArmamentAbility(ArmKind armKind, Master::AbilityTemplate::Types::Special special,
                        std::string_view paramName, float& num, int& count) const;
  bool IsArmamentAbility(ArmKind armKind, Master::AbilityTemplate::Types::Special special,
                         std::string_view paramName) const;

  using CharacterData::AddDamage;
  using CharacterData::AddDamageNoAfterCheck;
  void FromAttacked(CharacterData* from) override;
  bool AddDamage(const DamageInfo& damage) override;
  void AddDamageNoAfterCheck(const DamageInfo& damage) override;
  void OnKillEntity(CharacterData& target, bool isDirect) override;
  void OnAfterDamaged(CharacterData& target) override;

  CharacterType Type() const override { return CharacterType::Player; }
  std::string Name() const override { return name; }
  WALKFLY WalkFlyType() const override { return WALKFLY::WALK; }
  ELEMENT::TYPE GetElement() const override { return elementType; }

  bool IsProtected(std::string_view element, bool showMessage) override;
  void MoveTo(POINT to, bool damaged) override;  // or to the nearest free cell
  void Update() override;
  void UpdateStatusIcon() override;
  void SkipTurn(int n) override;

  static void Register();
};

}  // namespace RogueLib
