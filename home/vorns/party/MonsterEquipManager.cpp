/*
 * Shows one party set and edits it directly in the account's EquipVornSets. A tap first stores its
 * slot in targetEquipNo; the operations then read or replace the vorn there through Target(), and
 * the pages are told to show the set again. SetEquipNo has to come before the drawing, because
 * equipNo chooses the set. vornSet mirrors what each slot brings and is filled by updateIcon, so
 * the totals and the cost limit for the next pick depend on it being up to date.
 */
#include "home/vorns/party/MonsterEquipManager.h"

#include <algorithm>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "home/vorns/party/MonsterEquipManagerVorn.h"
#include "home/vorns/party/MonsterSwordManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// Weapon and shield, either of which may be none.
UserArmament::Set ArmamentsOfDeparture() {
  UserArmament::Set arms = UserData::Instance().UserArms.GetCurrentArmamentSet();
  // Makes arms[0] and arms[1] valid to read even when fewer are worn. It resizes a copy, so the
  // account's own set stays as it is.
  arms.resize(2);
  return arms;
}

}  // namespace

// Slot 1 is entry 0. A number outside the slots is ignored, so vorns must have its size before
// this is called.
void MonsterEquipManager::VornSet::Set(int no, int32_t cost, int32_t brave, int32_t maxhp,
                                       int32_t attack, int32_t defense) {
  if (Has(no)) vorns[size_t(no - 1)] = {cost, brave, maxhp, attack, defense};
}

void MonsterEquipManager::VornSet::CalcTotal() {
  // Without this each call would add to the last totals.
  ClearTotal();
  for (const Value& vorn : vorns) {
    totalCost += vorn.cost;
    totalBrave += vorn.brave;
    adjustMaxHP += vorn.maxhp;
    adjustAttack += vorn.attack;
    adjustDefense += vorn.defense;
  }
}

view::Vorns MonsterEquipManager::CalcAutoChangeVorn() { return view::Home().CalcAutoChangeVorn(); }

// Returns a reference into the account, so assigning to it or to Target() changes the party
// itself. A set number that doesn't exist throws.
view::Vorns& MonsterEquipManager::Set() const {
  return UserData::Instance().EquipVornSets.at(size_t(equipNo));
}

// Expects to sit below a MonsterSwordManager in the scene.
MonsterSwordManager& MonsterEquipManager::Pages() const {
  return *engine::Ref<MonsterSwordManager>(Owner().GetInParents<MonsterSwordManager>());
}

// Sets count from 0 but are shown from 1, so set 0 reads "No.1". The subscription holds this, and
// therefore has to end with the object.
void MonsterEquipManager::SetEquipNo(int no) {
  equipNo = no;
  parts::SetText(labelSetNo, "No." + std::to_string(no + 1));
  UserData::Instance().OnChange.Subscribe([this] { calcTotalCost(); }).EndWith(this);
}

void MonsterEquipManager::SetMode(bool isDialog) {
  is_dialog_mode = isDialog;
  ShowUnequipMode(false);
  parts::Show(objectStatus, !isDialog);
  parts::Show(plateForDialog, isDialog);
  parts::Show(plateForEquip, !isDialog);
  updateIcon();
}

// The object may be enabled while the account has no set of this number, and Set() would then
// throw.
void MonsterEquipManager::OnEnable() {
  if (size_t(equipNo) < UserData::Instance().EquipVornSets.size()) updateIcon();
}

void MonsterEquipManager::updateIcon() {
  // Both lists need a place for each slot before the loop. The account's set is only ever
  // lengthened: with 5 slots, 3 entries become 5 with empty ones at the end, while 6 stay 6.
  vornSet.vorns.resize(objectData.size());
  Set().resize(std::max(Set().size(), objectData.size()));
  for (int no = 1; no <= int(objectData.size()); ++no) {
    Set()[size_t(no - 1)] ? setMonsterParam(no) : unsetMonsterParam(no);
  }
  calcTotalCost();
}

void MonsterEquipManager::setMonsterParam(int no) {
  const view::Vorn vorn = Set()[size_t(no - 1)];
  vornSet.Set(no, vorn->Cost(), vorn->BraveGuage(), vorn->Hp, vorn->Attack, vorn->Defense);
  // Outside the dialog two empty entries stand in, so the slots show no bonus from arms.
  const UserArmament::Set arms = is_dialog_mode ? ArmamentsOfDeparture() : UserArmament::Set(2);
  objectData[size_t(no - 1)]->Show(vorn, arms[0].get(), arms[1].get());
}

void MonsterEquipManager::unsetMonsterParam(int no) {
  vornSet.Clear(no);
  objectData[size_t(no - 1)]->Show(nullptr, nullptr, nullptr);
}

// Also runs when the account changes, as the limit or the arms may then differ. With 62 used of 70
// the label reads "62/70"; during the festa a colour code goes before the 70.
void MonsterEquipManager::calcTotalCost() {
  const UserData& user = UserData::Instance();
  const UserArmament::Set arms = is_dialog_mode ? ArmamentsOfDeparture() : UserArmament::Set(2);
  vornSet.CalcTotal();
  parts::SetText(labelCost, std::to_string(vornSet.totalCost) + "/" +
                                (user.IsRadezuFesta() ? "[FFFF00]" : "") +
                                std::to_string(user.CostMax));
  parts::SetNumber(labelBrave, vornSet.totalBrave);
  // Weapon and shield both add to HP, but only the weapon to attack and only the shield to
  // defense. Vorns with 500 HP and arms with 30 and 20 show 550.
  parts::SetNumber(labelAdjustHP, vornSet.adjustMaxHP + (arms[0] ? arms[0]->Hp() : 0) +
                                      (arms[1] ? arms[1]->Hp() : 0));
  parts::SetNumber(labelAdjustAttack, vornSet.adjustAttack + (arms[0] ? arms[0]->Attack() : 0));
  parts::SetNumber(labelAdjustDefense, vornSet.adjustDefense + (arms[1] ? arms[1]->Defense() : 0));
}

// False on a page that is on its way out.
bool MonsterEquipManager::TakePressedSlot() {
  if (equipNo != UserData::Instance().CurrentEquipVornSet) return false;
  // When no slot is reported as pressed, the one tapped before stays the target.
  if (const int slot = view::PressedSlot()) targetEquipNo = slot;
  return true;
}

// In the dialog a tap opens the details. Otherwise a filled slot opens the menu and an empty one
// goes straight to picking.
void MonsterEquipManager::OpenSubMenu() {
  if (!TakePressedSlot()) return;
  if (is_dialog_mode) return OpenDetail();
  Target() ? Pages().ShowSubMenu() : ChangeVorn();
}

void MonsterEquipManager::CloseSubMenu() { Pages().CloseSubMenu(); }

void MonsterEquipManager::GoVornSelect() {
  if (is_dialog_mode || !TakePressedSlot()) return;
  // Has to be read before the mode is switched off in the next line. The mode lasts for one tap,
  // even if that tap hits an empty slot, which then opens the picking.
  const bool takesOut = is_unequip_mode && Target();
  ShowUnequipMode(false);
  takesOut ? UnequipMonster() : ChangeVorn();
}

void MonsterEquipManager::SetUnequipMode() {
  SoundManager::PlaySE("button_on");
  ShowUnequipMode(true);
}

void MonsterEquipManager::ShowUnequipMode(bool isOn) {
  is_unequip_mode = isOn;
  parts::Show(buttonUnequip, !isOn);
  parts::Show(labelGuideUnequip, isOn);
}

void MonsterEquipManager::OpenDetail() {
  view::Box()._detailManager->Open(Target(), MonsterDetailManager::kInParty);
}

void MonsterEquipManager::ChangeVorn() {
  MonsterManager& box = view::Box();
  // The vorn in the slot will leave, so its cost is free again: with a limit of 70, 62 in use and
  // 12 in this slot, the new one may cost 70 + 12 - 62 = 20.
  box.limit_cost = UserData::Instance().CostMax + vornSet.Cost(targetEquipNo) - vornSet.totalCost;
  box.SetEquipMode();
  Pages().SetPicking(true);
}

// Fills the slot that was the target when picking began, then leaves picking the same way as going
// back without a choice.
void MonsterEquipManager::DecideEquipMonsterByUID(int64_t uid) {
  SoundManager::PlaySE("equipItem");
  Target() = UserData::Instance().FindVornById(uid);
  BackEquipMonster();
}

void MonsterEquipManager::BackEquipMonster() {
  Pages().SetPicking(false);
  Pages().SetCurrentSetNow();
}

// The menu closes even if the slot is already empty.
void MonsterEquipManager::UnequipVorn() {
  if (Target()) UnequipMonster();
  CloseSubMenu();
}

void MonsterEquipManager::UnequipMonster() {
  SoundManager::PlaySE("button_on");
  Target() = nullptr;
  Pages().SetCurrentSetNow();
}

void MonsterEquipManager::AutoChangeVorn() {
  SoundManager::PlaySE("button_on");
  // Replaces the whole set. updateIcon then lengthens it again if it has fewer entries than there
  // are slots.
  Set() = CalcAutoChangeVorn();
  updateIcon();
}

void MonsterEquipManager::Register() {
  using C = MonsterEquipManager;
  engine::Registry::Class<C, engine::Component>("MonsterEquipManager")
      .Fields<&C::objectData, &C::labelSetNo, &C::labelCost, &C::labelBrave, &C::labelAdjustHP,
              &C::labelAdjustAttack, &C::labelAdjustDefense, &C::plateForDialog,
              &C::plateForEquip>()
      .Operations<&C::OpenSubMenu>()
      .Fields<&C::objectStatus, &C::buttonUnequip, &C::labelGuideUnequip>()
      .Operations<&C::GoVornSelect, &C::SetUnequipMode, &C::CloseSubMenu>();
}
