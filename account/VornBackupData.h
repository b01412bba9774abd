#pragma once

#include <array>
#include <memory>

#include "account/Records.h"
#include "foundation/scene/Singletons.h"

class MonsterVorn;

// The player's own vorns, while a tutorial or an event shows others in their place. The home screen
// fills it and puts them back; the server never hears of either.
class VornBackupData : public MarloxLib::Qs::Singleton<VornBackupData> {
 public:
  using Vorn = std::shared_ptr<MonsterVorn>;

  Records<MonsterVorn> Vorns;
  std::array<Vorn, 3> EquipVorns;  // the set in use; none in an empty slot
  bool EquipBackuped = false;      // it has not been put back yet, and must not be overwritten

  Vorn FindVornById(int64_t id) const;          // none when it is not among them
  int32_t FindVornIndexById(int64_t id) const;  // -1 then
  bool IsVornEquiped(const Vorn& vorn) const;   // this very record

 private:
  friend class MarloxLib::Qs::Singleton<VornBackupData>;
  VornBackupData() = default;
};
