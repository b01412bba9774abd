/*
 * Searches a backup's own list of vorns, and writes the equipment it has kept back into the
 * player's set that was lent out.
 */
#include "account/VornBackupData.h"

#include <utility>

#include "account/MonsterVorn.h"
#include "account/UserData.h"

VornBackupData::Vorn VornBackupData::FindVornById(int64_t id) const {
  const int32_t index = FindVornIndexById(id);
  return index < 0 ? nullptr : Vorns[size_t(index)];
}

int32_t VornBackupData::FindVornIndexById(int64_t id) const {
  const auto found = std::ranges::find(Vorns, id, &MonsterVorn::Id);
  return found == Vorns.end() ? -1 : int32_t(found - Vorns.begin());
}

// Compares references, not ids; null is never equipped, even with an empty slot.
bool VornBackupData::IsVornEquiped(const Vorn& vorn) const {
  return vorn && std::ranges::find(EquipVorns, vorn) != EquipVorns.end();
}

void VornBackupData::PutSetBack() {
  EquipBackuped = false;
  // Cleared while it is read, so a second call restores nothing.
  const int32_t set = std::exchange(LentSet, -1);
  if (set < 0) return;
  UserData& user = UserData::Instance();
  user.EquipVornSets.at(size_t(set)).assign(EquipVorns.begin(), EquipVorns.end());
  // Must follow the restoring: if SetInUse is the lent set, the restored contents are needed here.
  user.EquipVorns = user.EquipVornSets.at(size_t(SetInUse));
  user.CurrentEquipVornSet = SetInUse;
}
