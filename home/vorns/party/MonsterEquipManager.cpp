#include "home/vorns/party/MonsterEquipManager.h"

#include <algorithm>
#include <map>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "home/vorns/party/MonsterEquipManagerVorn.h"
#include "home/vorns/party/MonsterSwordManager.h"
#include "masterdata/TavrolinUtil.h"
#include "services/sound/SoundManager.h"

namespace {

constexpr size_t kPartySlots = 3;

int32_t StrengthOf(const view::Vorn& vorn) {
  return vorn ? vorn->Hp + vorn->Attack + vorn->Defense : 0;
}
int32_t CostOf(const view::Vorn& vorn) { return vorn ? vorn->Cost() : 0; }

// Only the three strongest of each cost can be in the best party. They keep their order.
view::Vorns Contenders(const view::Vorns& owned) {
  view::Vorns byStrength = owned;
  std::ranges::stable_sort(byStrength, std::greater(), StrengthOf);
  std::map<int32_t, view::Vorns> byCost;
  for (const view::Vorn& vorn : byStrength) {
    view::Vorns& best = byCost[CostOf(vorn)];
    if (best.size() < kPartySlots) best.push_back(vorn);
  }
  view::Vorns contenders = owned;
  std::erase_if(contenders, [&](const view::Vorn& vorn) {
    return std::ranges::count(byCost[CostOf(vorn)], vorn) == 0;
  });
  return contenders;
}

}  // namespace

view::Vorns MonsterEquipManager::CalcAutoChangeVorn(const view::Vorns& owned, int32_t costLimit) {
  view::Vorns all = Contenders(owned);
  all.resize(all.size() + 2);  // two places may stay empty
  view::Vorns party(kPartySlots);
  int32_t best = 0;
  for (size_t a = 0; a < all.size(); ++a) {
    for (size_t b = a + 1; b < all.size(); ++b) {
      for (size_t c = b + 1; c < all.size(); ++c) {
        const int32_t strength = StrengthOf(all[a]) + StrengthOf(all[b]) + StrengthOf(all[c]);
        if (strength <= best || CostOf(all[a]) + CostOf(all[b]) + CostOf(all[c]) > costLimit)
          continue;
        best = strength;
        party = {all[a], all[b], all[c]};
      }
    }
  }
  std::ranges::stable_sort(party, {},
                           [](const view::Vorn& vorn) { return vorn ? vorn->Cost() : INT32_MAX; });
  return party;
}

view::Vorns& MonsterEquipManager::Set() const {
  return UserData::Instance().EquipVornSets.at(size_t(equipNo));
}

MonsterSwordManager& MonsterEquipManager::Pages() const {
  return *engine::Ref<MonsterSwordManager>(Owner().GetInParents<MonsterSwordManager>());
}

void MonsterEquipManager::SetEquipNo(int no) {
  equipNo = no;
  view::SetText(labelSetNo, "No." + std::to_string(no + 1));
}

void MonsterEquipManager::SetMode(bool isDialog) {
  is_dialog_mode = isDialog;
  view::Show(plateForDialog, isDialog);
  view::Show(plateForEquip, !isDialog);
  updateIcon();
}

void MonsterEquipManager::updateIcon() {
  const UserData& user = UserData::Instance();
  UserArmament::Set arms =
      is_dialog_mode ? user.UserArms.GetCurrentArmamentSet() : UserArmament::Set();
  arms.resize(2);
  const Armament *weapon = arms[0].get(), *shield = arms[1].get();
  const view::Vorns& set = Set();
  for (size_t slot = 0; slot < objectData.size(); ++slot) {
    objectData[slot]->Show(slot < set.size() ? set[slot] : nullptr, weapon, shield);
  }
  const auto total = TavrolinUtil::CalcVornTotalParam(set);
  view::SetText(labelCost, std::to_string(total.Cost) + (user.IsRadezuFesta() ? "/[FFFF00]" : "/") +
                               std::to_string(user.CostMax));
  view::SetNumber(labelBrave, total.Brave);
  view::SetNumber(labelAdjustHP, total.Hp);
  view::SetNumber(labelAdjustAttack, total.Attack + (weapon ? weapon->Attack() : 0));
  view::SetNumber(labelAdjustDefense, total.Defense + (shield ? shield->Defense() : 0));
}

void MonsterEquipManager::OpenSubMenu() {
  if (equipNo != UserData::Instance().CurrentEquipVornSet) return;  // the page is on its way out
  targetEquipNo = view::PressedSlot();
  if (is_dialog_mode) return OpenDetail();
  Target() ? Pages().ShowSubMenu() : ChangeVorn();
}

void MonsterEquipManager::OpenDetail() {
  view::Box()._detailManager->Open(Target(), MonsterDetailManager::kInParty);
}

void MonsterEquipManager::ChangeVorn() {
  MonsterManager& box = view::Box();
  box.limit_cost = UserData::Instance().CostMax + CostOf(Target()) -
                   TavrolinUtil::CalcVornTotalParam(Set()).Cost;
  box.SetEquipMode();
  Pages().SetPicking(true);
}

void MonsterEquipManager::DecideEquipMonsterByUID(int64_t uid) {
  SoundManager::PlaySE("equipItem");
  Target() = UserData::Instance().FindVornById(uid);
  BackEquipMonster();
}

void MonsterEquipManager::BackEquipMonster() {
  Pages().SetPicking(false);
  Pages().SetCurrentSetNow();
}

void MonsterEquipManager::UnequipVorn() {
  Target() = nullptr;
  Pages().SetCurrentSetNow();
}

void MonsterEquipManager::AutoChangeVorn() {
  SoundManager::PlaySE("button_on");
  const UserData& user = UserData::Instance();
  Set() = CalcAutoChangeVorn(user.Vorns, user.CostMax);
  updateIcon();
}

void MonsterEquipManager::Register() {
  using C = MonsterEquipManager;
  engine::Registry::Class<C, engine::Component>("MonsterEquipManager")
      .Field("objectData", &C::objectData)
      .Field("labelSetNo", &C::labelSetNo)
      .Field("labelCost", &C::labelCost)
      .Field("labelBrave", &C::labelBrave)
      .Field("labelAdjustHP", &C::labelAdjustHP)
      .Field("labelAdjustAttack", &C::labelAdjustAttack)
      .Field("labelAdjustDefense", &C::labelAdjustDefense)
      .Field("plateForDialog", &C::plateForDialog)
      .Field("plateForEquip", &C::plateForEquip)
      .Operation<&C::OpenSubMenu>("OpenSubMenu");
}
