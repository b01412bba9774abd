#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "masterdata/tables/vorn/AbilityTemplate.h"

// What sits in one of the four slots of an armament.
struct Ability {
  enum class StatusInfo : int32_t {
    None = 0,    // no slot yet
    Blank = 1,   // open and empty
    Normal = 2,  // an ability that was added
    Native = 3,  // the armament's own, in its first slot
    Sealed = 4   // opens when the armament is at its maximum level
  };

  int32_t AbilityId = 0;  // 0 for none
  int32_t Level = 0;
  StatusInfo Status = StatusInfo::None;

  bool IsNone() const { return Status == StatusInfo::None; }
  bool IsBlank() const { return Status == StatusInfo::Blank; }
  bool IsNormal() const { return Status == StatusInfo::Normal; }
  bool IsNative() const { return Status == StatusInfo::Native; }
  bool IsSealed() const { return Status == StatusInfo::Sealed; }
  bool IsEmpty() const { return AbilityId == 0; }

  // A row with nothing in it for an id that the table does not have.
  const std::shared_ptr<Master::AbilityTemplate>& Template() const;
  std::string Name() const;  // in the player's language
  int32_t Rarity() const { return Template()->Rarity; }
  int32_t MaxLevel() const { return Template()->MaxLevel; }
  const std::string& Type() const { return Template()->Type; }
  Master::AbilityTemplate::Types::Special Special() const { return Template()->Special; }
  Master::AbilityTemplate::Types::Param Param() const { return Template()->Param; }
  const std::string& Desc() const { return Template()->Desc; }
  const std::string& Desc2() const { return Template()->Desc2; }
  const std::string& Json() const { return Template()->Json; }
  int32_t Turn() const { return Template()->Turn; }

  float Num() const { return Template()->NumOfLevel(Level); }  // how much it does
  std::string NameWithLevel() const;  // the level in colour at its maximum; empty for no ability

  static void Register();
};
