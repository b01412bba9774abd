/*
 * Builds the rows for an armament's slots and answers the taps on them. AddRow picks a template by
 * the slot's status and writes the index into the row's name, as in "Ability:2"; the blank and
 * normal taps read it back through armoury::PressedSlot. Taking an ability off is left to
 * RemoveAbility, which a derived frame overrides.
 */
#include "home/armaments/parts/ArmamentSlotsFrame.h"

#include "account/Armament.h"
#include "engine/object/Registry.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

engine::SceneObject& ArmamentSlotsFrame::AddRow(const Ability& slot, const std::string& prefix,
                                                size_t index) {
  // In the order of Ability::Status, so status 4 takes SealedAbilityBase. kSlotFrames in
  // ArmamentDescManager.cpp follows the same order.
  const engine::Ref<PoolBehavior> byStatus[] = {NoneAbilityBase, BlankAbilityBase, AbilityBase,
                                                NativeAbilityBase, SealedAbilityBase};
  engine::SceneObject& row = abilityInfoObjects.Add(*byStatus[size_t(slot.Status)], *background);
  row.name = prefix + std::to_string(index);
  if (!slot.IsEmpty()) parts::SetNamedText(row, "NameLabel", slot.Name());
  return row;
}

void ArmamentSlotsFrame::BlankAbilityClick() {
  if (!TakesTaps()) return;
  SoundManager::PlaySE("button_on");
  item->JumpToAppendAbility(armoury::PressedSlot());
}

void ArmamentSlotsFrame::NormalAbilityClick() {
  if (!TakesTaps()) return;
  SoundManager::PlaySE("button_on");
  // Read now, since another button may have been pressed by the time the player answers.
  const int32_t slot = armoury::PressedSlot();
  // EndWith ties the answer to this frame, which the callback reaches through a bare pointer.
  item->ConfirmRemoveAbility(slot)
      .Subscribe([this, slot](bool isConfirmed) {
        if (isConfirmed) RemoveAbility(slot);
      })
      .EndWith(this);
}

void ArmamentSlotsFrame::NativeAbilityClick() {
  if (TakesTaps()) MessageBox::Tell("System:NATIVE_ABILITY");
}

void ArmamentSlotsFrame::SealdAbilityClick() {
  if (TakesTaps()) MessageBox::Tell("System:SEALED_ABILITY");
}

void ArmamentSlotsFrame::Register() {
  using C = ArmamentSlotsFrame;
  engine::Registry::Class<C, ArmamentFrame>("ArmamentSlotsFrame")
      .Fields<&C::background, &C::AbilityBase, &C::NativeAbilityBase, &C::BlankAbilityBase,
              &C::SealedAbilityBase, &C::NoneAbilityBase>()
      .Operations<&C::BlankAbilityClick, &C::NormalAbilityClick, &C::NativeAbilityClick,
                  &C::SealdAbilityClick>();
}
