#pragma once

#include <vector>

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

class MonsterButton;

// One row of the vorn box.
class MonsterButtonManager : public engine::Component {
 public:
  static constexpr int kCells = 5;

  std::vector<engine::Ref<MonsterButton>> monsterButton;

  // Fills the cell for that place of the list, with the number that the list is sorted by.
  MonsterButton& SetMonsterVorn(const view::Vorn& vorn, int button_no);

  static void Register();
};
