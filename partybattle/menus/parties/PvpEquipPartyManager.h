#pragma once

#include <utility>
#include <vector>

#include "engine/object/Component.h"
#include "engine/stream/Stream.h"
#include "partybattle/menus/parties/PartySums.h"

class EquipVornPlate;

// One page of the frame of parties.
class PvpEquipPartyManager : public engine::Component, public PartySums {
 public:
  using Slot = std::pair<int32_t, int32_t>;  // the party, and the place in it

  std::vector<engine::Ref<EquipVornPlate>> vornPlates;
  bool dirty = true;

  int32_t partyNo() const { return partyNo_; }
  void SetPartyNo(int32_t no) { partyNo_ = no, dirty = true; }
  engine::Stream<Slot> onVornClick() const { return onVornClickObserver; }

  void OnVornClick();  // of a slot's button, or of the plate around it
  void OnFrame() override;

  static void Register();

 private:
  int32_t partyNo_ = -1;
  engine::Subject<Slot> onVornClickObserver;
};
