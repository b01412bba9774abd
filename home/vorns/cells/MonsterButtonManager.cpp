/*
 * Fills the cells of one row from vorns and keeps each cell's cost beside it, so that a cost limit
 * can be checked later without the vorn. SetMonster looks a vorn up among the owned ones and
 * passes it to SetMonsterVorn, which does the filling. SetCostLimit relies on the costs stored
 * there, so it has to come after the fill.
 */
#include "home/vorns/cells/MonsterButtonManager.h"

#include "account/MonsterVorn.h"
#include "account/SortOption.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "home/vorns/cells/MonsterButton.h"
#include "home/vorns/cells/View.h"

namespace {

// With all other keys, a cell shows the level.
constexpr std::pair<SortKey, void (MonsterButton::*)()> kNumbersBySortKey[] = {
    {SortKey::ATTACK, &MonsterButton::SetParamAttack},
    {SortKey::DEFENSE, &MonsterButton::SetParamDefense},
    {SortKey::GOLD, &MonsterButton::SetParamGold},
    {SortKey::COST, &MonsterButton::SetParamCost},
    {SortKey::HP, &MonsterButton::SetParamHp},
    {SortKey::PLUS, &MonsterButton::SetParamPlus},
    {SortKey::LIMIT_BREAK, &MonsterButton::SetParamLimitBreak}};

}  // namespace

// Place 12 in the list falls on cell 12 % 5 = 2. The cell is filled before its number is chosen,
// because filling starts it afresh.
void MonsterButtonManager::SetMonsterVorn(const view::Vorn& _vorn, int button_no) {
  const int no = button_no % kCells;
  MonsterButton& cell = Cell(no);
  vorn = _vorn;
  cell.SetMonster(button_no, _vorn, false, false);
  monsterCost.at(size_t(no)) = _vorn ? _vorn->Cost() : 0;
  const auto order = UserData::Instance().GetLastSortOption();
  if (!_vorn || !order) return;
  for (const auto& [key, showNumber] : kNumbersBySortKey) {
    if (key == order->SortKey) (cell.*showNumber)();
  }
}

// A place past the end of the owned list passes null, which empties the cell.
void MonsterButtonManager::SetMonster(int /*no*/, int button_no) {
  const view::Vorns& owned = UserData::Instance().Vorns;
  SetMonsterVorn(size_t(button_no) < owned.size() ? owned[size_t(button_no)] : nullptr, button_no);
}

// A cost equal to the limit is still within it. An empty cell counts as 0, so a limit of 0 or more
// does not mark it.
void MonsterButtonManager::SetCostLimit(int no, int cost) {
  if (cost < monsterCost.at(size_t(no))) Cell(no).SetCostOver();
}

void MonsterButtonManager::Register() {
  using C = MonsterButtonManager;
  engine::Registry::Class<C, engine::Component>("MonsterButtonManager").Fields<&C::monsterButton>();
}
