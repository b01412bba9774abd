#pragma once

#include <array>
#include <memory>

#include "account/Records.h"
#include "foundation/scene/Singletons.h"

class MonsterVorn;

// The player's own vorns, while a tutorial or an event shows others in their place. The home screen
// fills it and puts them back; the server never hears of either. A lent set lasts until its run has
// ended, or until the account comes anew.
class VornBackupData : public MarloxLib::Qs::Singleton<VornBackupData> {
 public:
  using Vorn = std::shared_ptr<MonsterVorn>;

  Records<MonsterVorn> Vorns;
  std::array<Vorn, 3> EquipVorns;  // the set that is lent; none in an empty slot
  int32_t LentSet = -1;            // its index; -1: none is lent, and sets may be saved
  int32_t SetInUse = 0;            // before that
  bool EquipBackuped = false;      // an event has lent it, until the menu of the vorns opens

  Vorn FindVornById(int64_t id) const;          // none when it is not among them
  int32_t FindVornIndexById(int64_t id) const;  // -1 then
  bool IsVornEquiped(const Vorn& vorn) const;   // this very record

  void PutSetBack();  // does nothing when none is lent

 private:
  friend class MarloxLib::Qs::Singleton<VornBackupData>;
  VornBackupData() = default;
};
