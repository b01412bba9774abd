#pragma once

#include <cstdint>
#include <vector>

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

// Five slots whose vorns are picked from the icon strip of a second box. Its owner takes the pick
// and writes it into the slot; devtools/benches/VornPickerSample.h does so.
class MonsterSellManager : public engine::Component {
 public:
  view::Object feedsSelectPanel;
  engine::Ref<MonsterManager> feedsMonsterManager;
  std::vector<int64_t> targetFeedsMonsters = std::vector<int64_t>(5, view::kNoVorn);
  int targetFeedsNo = -1;  // the slot that is being filled

  void OpenFeedsSelectPanelMulti();
  void CloseFeedsSelectPanel();

  static void Register();
};
