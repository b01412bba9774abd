/*
 * Shows one equip set at a time and lets the player fill or empty its two slots or step to another
 * set. Equip and StepSet write straight into the account's UserArms and raise `changed`, and
 * Redraw reads the set back from there, so the panels hold no copy of their own. A choice from the
 * list comes back through a callback that only stores the id; the drawing follows when this frame
 * is activated again. Leaving the frame saves the sets if `changed` was raised.
 */
#include "home/armaments/box/ArmamentEquipManager.h"

#include "account/Armament.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "home/armaments/box/ArmamentListManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

void DrawWorn(ArmamentDescManager& panel, const armoury::Arm& worn) {
  panel.SetItem(worn);
  parts::ShowNamed(panel.Owner(), "Label(Blank)", !worn);
  parts::ShowNamed(panel.Owner(), "Button(Release)", worn != nullptr);
  parts::Show(panel.statusIconSprite, worn != nullptr);
}

}  // namespace

WindowManager::Step ArmamentEquipManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  armoury::SetHeader(*opt, "System:ARMAMENT_EQUIP_TITLE", "System:ARMAMENT_EQUIP_INFO");
  return engine::Done();
}

WindowManager::Step ArmamentEquipManager::OnFrameActivate() {
  Redraw();
  return engine::Done();
}

WindowManager::Step ArmamentEquipManager::OnFrameFinish() {
  // The save is started but not waited for, so the frame closes without the server's answer.
  if (changed) UserData::Instance().UserArms.SaveEquipSet().Subscribe();
  return engine::Done();
}

void ArmamentEquipManager::Redraw() {
  const UserArmament& sets = UserData::Instance().UserArms;
  UserArmament::Set set = sets.GetCurrentArmamentSet();
  // Both panels index the set directly, so a shorter one is padded with null entries, which
  // DrawWorn shows as blank.
  set.resize(2);
  DrawWorn(*Desc0, set[0]);
  DrawWorn(*Desc1, set[1]);
  player->WearCurrentSet();
  const std::string number = "No. " + std::to_string(sets.CurrentEquipArmSet + 1);
  parts::SetText(currentSetLabel, number);
  parts::SetText(currentSetLabelShadow, number);
}

// Slot 0 is the weapon and 1 the shield; an id of 0 empties the slot. The at() calls throw on a
// set or slot out of range instead of writing past the end.
void ArmamentEquipManager::Equip(int32_t slot, int64_t id) {
  UserArmament& sets = UserData::Instance().UserArms;
  sets.EquipArmIds.at(size_t(sets.CurrentEquipArmSet)).at(size_t(slot)) = id;
  changed = true;
}

void ArmamentEquipManager::OnEquipClick() {
  const int32_t slot = armoury::PressedSlot();
  SoundManager::PlaySE("button_on");
  const std::string url = std::string("ArmamentList?mode=select&type=") + (slot == 0 ? "W" : "S");
  ArmamentListManager::Choose(url, [self = engine::Ref(this), slot](const armoury::Arm& arm) {
    self->Equip(slot, arm->Id);
    SoundManager::PlaySE("equipItem");
  });
}

void ArmamentEquipManager::OnReleaseClick() {
  Equip(armoury::PressedSlot(), 0);
  SoundManager::PlaySE("button_on");
  Redraw();
}

void ArmamentEquipManager::StepSet(int32_t steps) {
  SoundManager::PlaySE("button_on");
  int32_t& current = UserData::Instance().UserArms.CurrentEquipArmSet;
  // The left button passes kSets - 1 rather than -1, so the sum can't go negative: from set 0, (0
  // + 4) % 5 gives 4, and from set 3, 7 % 5 gives 2.
  current = (current % kSets + steps) % kSets;
  changed = true;
  Redraw();
}

void ArmamentEquipManager::Register() {
  using C = ArmamentEquipManager;
  engine::Registry::Class<C, FrameWindowBase>("ArmamentEquipManager")
      .Fields<&C::player, &C::Desc0, &C::Desc1, &C::currentSetLabel, &C::currentSetLabelShadow>()
      .Operations<&C::Redraw, &C::OnEquipClick, &C::OnReleaseClick, &C::OnLeftClick,
                  &C::OnRightClick>();
}
