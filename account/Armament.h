#pragma once

// An armament that the player owns: a weapon, a shield, or something to make them better with. A
// newer version from the server is a new record, as with vorns.

#include <array>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "account/Ability.h"
#include "engine/stream/Stream.h"
#include "foundation/json/Members.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"

class MonsterVorn;

enum class ArmKind : int32_t { Weapon = 0, Shield = 1, Material = 2, Stone = 3 };

class Armament {
 public:
  using Vorns = std::vector<std::shared_ptr<MonsterVorn>>;

  // What the armament screens show before the player confirms.
  struct PowerupInfo {
    bool Enable = false;
    int32_t Rate = 0;
  };
  struct AppendAbilityInfo {
    bool InvalidKind = false;
    std::shared_ptr<Master::AbilityTemplate> Ability;
    float TotalProbability = 0;        // from 0 to 1
    std::vector<float> Probabilities;  // one for each vorn
  };

  int64_t Id = 0;
  int32_t ArmId = 0;
  int32_t Level = 0;  // from 0: the number behind the "+"
  int32_t Exp = 0;
  int32_t FixedHp = 0, FixedAttack = 0, FixedDefense = 0;
  int32_t SlotNum = 0;  // open ability slots besides the first
  int32_t SoulId0 = 0, SoulLevel0 = 0;
  int32_t SoulId1 = 0, SoulLevel1 = 0;
  int32_t SoulId2 = 0, SoulLevel2 = 0;
  int32_t SoulId3 = 0, SoulLevel3 = 0;
  bool Unopen = false;     // not looked at yet
  bool Protected = false;  // never sold or merged away
  bool Discovery = false;  // shown in full once
  JSON_MEMBERS(Armament, Id, ArmId, Level, Exp, FixedHp, FixedAttack, FixedDefense, SlotNum,
               SoulId0, SoulLevel0, SoulId1, SoulLevel1, SoulId2, SoulLevel2, SoulId3, SoulLevel3,
               Unopen, Protected, Discovery)

  // A row with nothing in it for an id that the table does not have.
  const std::shared_ptr<Master::ArmamentTemplate>& Template() const;
  int32_t Rarity() const { return Template()->Rarity; }
  const std::string& Property() const { return Template()->Property; }  // "FIRE" and the like
  std::string ReadableProperty() const;
  int32_t MaxLevel() const { return Template()->MaxLevel; }
  int32_t Point() const { return Template()->Point; }
  int32_t Gold() const { return Template()->Gold; }  // its price when sold
  ::ArmKind ArmKind() const;
  bool IsEquipable() const;  // weapons and shields

  std::string Name() const;              // in the player's language
  std::string GetNameWithLevel() const;  // the level in colour at its maximum

  int32_t Hp() const { return FixedHp; }
  int32_t Attack() const;
  int32_t Defense() const;
  std::string StatusStr() const;   // the number that matters for its kind; empty for materials
  std::string StatusIcon() const;  // the sprite beside it

  std::array<Ability, 4> AbilitiesWithEmpty() const;  // all slots
  std::vector<Ability> Abilities() const;             // those that hold one
  int32_t BlankSlotNum() const;
  bool LearnsFrom(const MonsterVorn& vorn) const;  // merging it can raise an ability

  // What a merge would do. The rules stand in scripts.
  static PowerupInfo GetPowerupInfo(const std::shared_ptr<Armament>& base,
                                    const std::shared_ptr<Armament>& target);
  static std::vector<float> GetMergeAbilityInfo(const std::shared_ptr<Armament>& base,
                                                const Vorns& vorns);  // for each slot
  static AppendAbilityInfo GetAppendAbilityInfo(const std::shared_ptr<Armament>& base,
                                                const Vorns& vorns);
  // The ability that a vorn brings to a weapon, or to a shield when `kind` is not 0.
  static AppendAbilityInfo GetAppendAbilityInfoByVorn(const MonsterVorn& vorn, int32_t kind);

  // --- the buttons of its slots (ArmamentAbilities.cpp); streams begin with a subscription ---
  static constexpr int32_t kRemovalMaterial = 2024;  // the stack item that a removal costs
  engine::Stream<bool> ConfirmRemoveAbility(int32_t slot) const;  // asks the player, twice
  // Gives the new record once the player has seen the result; nothing when the request fails.
  engine::Stream<std::shared_ptr<Armament>> RemoveAbility(int32_t slot) const;
  void JumpToAppendAbility(int32_t slot) const;  // asks how, and opens that screen

  static void Register();
};
