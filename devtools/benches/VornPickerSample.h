#pragma once

// The frame "VornPicker", for makers of screens: five slots that are filled from a strip of the
// first twenty vorns. It changes nothing of the account.

#include <vector>

#include "home/vorns/cells/View.h"
#include "services/screens/FrameWindowBase.h"

class MonsterSellManager;
class VornButtonManager;

class VornPickerSample : public FrameWindowBase {
 public:
  engine::Ref<MonsterSellManager> picker;
  std::vector<engine::Ref<VornButtonManager>> slots;

  // The name of the pressed button has its number, from 1.
  void OnSlotPushed();
  void OnIconPushed();  // a blank one empties the slot

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;

  static void Register();
};
