#pragma once

#include "home/armaments/parts/ArmamentFrame.h"
#include "services/widgets/lists/PoolBehavior.h"
#include "services/widgets/lists/PooledRows.h"

// The base of the frames that have a row for each slot of their armament (Armaments/Slots).
class ArmamentSlotsFrame : public ArmamentFrame {
 public:
  view::Object background;  // above the rows; it places them
  engine::Ref<PoolBehavior> AbilityBase, NativeAbilityBase, BlankAbilityBase, SealedAbilityBase,
      NoneAbilityBase;

  // Taps on the rows.
  void BlankAbilityClick();   // leaves for one of the frames that add an ability
  void NormalAbilityClick();  // asks whether to take the ability off
  void NativeAbilityClick();
  void SealdAbilityClick();

  static void Register();

 protected:
  // Named `prefix` and the index, by which its taps find the slot.
  engine::SceneObject& AddRow(const Ability& slot, const std::string& prefix, size_t index);
  virtual void RemoveAbility(int32_t /*slot*/) {}  // the player has agreed

  bool viewonly = false;  // taps on the rows do nothing
  PooledRows abilityInfoObjects;

 private:
  bool TakesTaps() const { return item && !viewonly; }
};
