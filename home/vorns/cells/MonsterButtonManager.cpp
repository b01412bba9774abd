#include "home/vorns/cells/MonsterButtonManager.h"

#include "account/SortOption.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "home/vorns/cells/MonsterButton.h"
#include "home/vorns/cells/View.h"

MonsterButton& MonsterButtonManager::SetMonsterVorn(const view::Vorn& vorn, int button_no) {
  MonsterButton& cell = *monsterButton.at(size_t(button_no % kCells));
  cell.SetMonster(button_no, vorn, false, false);
  if (const auto order = UserData::Instance().GetLastSortOption()) cell.SetParam(order->SortKey);
  return cell;
}

void MonsterButtonManager::Register() {
  using C = MonsterButtonManager;
  engine::Registry::Class<C, engine::Component>("MonsterButtonManager")
      .Field("monsterButton", &C::monsterButton);
}
