#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/object/Component.h"
#include "home/vorns/cells/MonsterButton.h"
#include "home/vorns/cells/View.h"

// One row of the vorn box. `no` is a cell of the row, `button_no` a place in the whole list.
class MonsterButtonManager : public engine::Component {
 public:
  static constexpr int kCells = 5;

  std::vector<engine::Ref<MonsterButton>> monsterButton;
  view::Vorn vorn;  // the one that was set last

  // These fill a cell, with the number that the list is sorted by.
  void SetMonsterVorn(const view::Vorn& _vorn, int button_no);
  void SetMonster(int no, int button_no);  // with the owned vorn at that place, if there is one

  MonsterButton& Cell(int no) const { return *monsterButton.at(size_t(no)); }
  void SetCostLimit(int no, int cost);
  void SetSelected(int no, int mark_no, bool selectable) {
    Cell(no).SetSelected(mark_no, selectable);
  }
  void UnsetSelected(int no) { Cell(no).UnsetSelected(); }
  void SetEnable(int no) { Cell(no).SetEnable(); }
  void SetDisable(int no) { Cell(no).SetDisable(); }
  void SetProtect(int no) { Cell(no).SetProtect(); }
  void SetEquip(int no) { Cell(no).SetEquip(); }
  void SetAttribute(int no) { Cell(no).SetAttribute(); }
  void SetBusy(int no) { Cell(no).SetBusy(); }
  void SetBusyPVP(int no) { Cell(no).SetBusyPVP(); }
  void SetLimitBreakAvailable(int no) { Cell(no).SetLimitBreakAvailable(); }
  void SetLimitBreakItem(int no) { Cell(no).SetLimitBreakItem(); }
  void SetBaseMonster(int no, bool is_main) { Cell(no).SetBaseMonster(is_main); }
  void SetLimitBreakFeeds(int no, const MonsterVorn& target_vorn) {
    Cell(no).SetLimitBreakFeeds(target_vorn);
  }
  void SetAbilityUpMark(int no, const Armament& base_anim) { Cell(no).SetAbilityUpMark(base_anim); }

  static void Register();

 private:
  std::array<int32_t, kCells> monsterCost{};
};
