#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "account/Records.h"
#include "engine/stream/Stream.h"
#include "foundation/json/JsonFwd.h"

class Armament;

// The player's equip sets of armaments. A set has a weapon first and a shield second; screens
// change the sets in place and save them.
class UserArmament {
 public:
  using Set = Records<Armament>;  // none in an empty slot

  UserArmament() = default;
  explicit UserArmament(const Json& json);  // from the answer that has the whole account

  std::vector<std::vector<int64_t>> EquipArmIds;  // 0 in an empty slot
  int32_t ArmamentBox = 50;                       // how many armaments the player can own
  int32_t CurrentEquipArmSet = 0;

  Set GetArmamentSet(int32_t n) const;
  Set GetCurrentArmamentSet() const { return GetArmamentSet(CurrentEquipArmSet); }
  // Since the last save.
  bool IsAnotherSetChosen() const { return CurrentEquipArmSet != savedSet_; }
  bool IsEquip(const Armament& arm) const;  // in any of the sets

  // Puts a changed armament in the place of its old version, or a new one at the end.
  void UpdateArmament(const std::shared_ptr<Armament>& arm);

  engine::Stream<engine::Unit> SaveEquipSet() const;  // sends them once it is subscribed to

  static void Register();

 private:
  int32_t savedSet_ = 0;
};
