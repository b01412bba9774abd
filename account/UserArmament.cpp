/*
 * Turns the login's equip sets into sets of owned records, and sends changes back to the server. A
 * set holds ids only. The records are in UserData's Armaments and are looked up on each call, so a
 * record replaced by UpdateArmament shows up in the sets by itself. Saving reads the sets from the
 * same UserData singleton.
 */
#include "account/UserArmament.h"

#include <algorithm>

#include "account/Armament.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;

UserArmament::UserArmament(const Json& json) {
  EquipArmIds = JsonExtension::Get<std::vector<std::vector<int64_t>>>(json, "equip_arms");
  CurrentEquipArmSet = JsonExtension::Get<int32_t>(json, "current_equip_arm_set");
  // The cast makes a negative index huge, so -1 falls back to set 0 just as an index past the end
  // does.
  if (size_t(CurrentEquipArmSet) >= EquipArmIds.size()) CurrentEquipArmSet = 0;
  savedSet_ = CurrentEquipArmSet;
  ArmamentBox = JsonExtension::GetOrDefault(json, "armament_box", ArmamentBox);
}

UserArmament::Set UserArmament::GetArmamentSet(int32_t n) const {
  if (n < 0 || size_t(n) >= EquipArmIds.size()) return Set(2);  // weapon and shield
  const auto& owned = UserData::Instance().Armaments;
  Set set;
  for (const int64_t id : EquipArmIds[n]) {
    const auto found = std::ranges::find(owned, id, &Armament::Id);
    // An id that is not owned gives an empty slot instead of being skipped, so the shield stays
    // second even when the weapon is missing.
    set.push_back(id == 0 || found == owned.end() ? nullptr : *found);
  }
  return set;
}

bool UserArmament::IsEquip(const Armament& arm) const {
  return std::ranges::any_of(EquipArmIds, [&](const std::vector<int64_t>& ids) {
    return std::ranges::find(ids, arm.Id) != ids.end();
  });
}

void UserArmament::UpdateArmament(const std::shared_ptr<Armament>& arm) {
  if (!arm) throw engine::MissingReference();
  auto& owned = UserData::Instance().Armaments;
  const auto old = std::ranges::find(owned, arm->Id, &Armament::Id);
  if (old == owned.end()) {
    owned.push_back(arm);
  } else {
    *old = arm;
  }
}

engine::Stream<engine::Unit> UserArmament::SaveEquipSet() const {
  // Runs at subscription, so changes made between the call and the subscription are sent too. From
  // then on IsAnotherSetChosen compares with the set that was current at that moment.
  return engine::Done().Then([](engine::Unit) {
    UserArmament& sets = UserData::Instance().UserArms;
    sets.savedSet_ = sets.CurrentEquipArmSet;
    const Json body = {{"ids", sets.EquipArmIds},
                       {"current_equip_arm_set", sets.CurrentEquipArmSet}};
    return WebApiManager::Request("user/set_equip_armaments", body).As<engine::Unit>();
  });
}

void UserArmament::Register() {
  engine::Registry::Class<UserArmament>("UserArmament")
      .ForScripts()
      .Fields<&UserArmament::EquipArmIds, &UserArmament::ArmamentBox,
              &UserArmament::CurrentEquipArmSet>()
      .Operations<&UserArmament::GetArmamentSet, &UserArmament::GetCurrentArmamentSet,
                  &UserArmament::IsEquip, &UserArmament::UpdateArmament,
                  &UserArmament::SaveEquipSet>();
}
