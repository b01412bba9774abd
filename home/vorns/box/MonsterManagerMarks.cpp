// What the cells show besides their vorn, and which of them can be picked. Later marks go over
// earlier ones.

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/MonsterButton.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/merge/MonsterMergeManager.h"
#include "home/vorns/party/PartyMembers.h"
#include "home/vorns/sale/MonsterSellModeManager.h"

void MonsterManager::AddMark(Mark mark) {
  marks_.push_back(std::move(mark));
  for (Row& row : rows_) row.shows = -1;
}

void MonsterManager::AddMark(int64_t id, Mark mark) {
  AddMark([id, mark](MonsterButton& cell) {
    if (cell.Vorn->Id == id) mark(cell);
  });
}

void MonsterManager::RefreshMarks() {
  marks_.clear();
  AvailableFilter([](const MonsterVorn& vorn) { return !vorn.Filtered; });
  switch (mode) {
    case Mode::MENU:
    case Mode::LIST:
      return UpdateEquipedMonster(true);
    case Mode::MERGE_BASE:
      UpdateEquipedMonster(true);
      return IsLimitBreakMerge ? UpdateLimitBreakAvailableMonster() : UpdateLimitBreakItemMonster();
    case Mode::MERGE_FEED:
    case Mode::MERGE_FEED_MULTI:
      return MarkFeeds();
    case Mode::SELL:
      UpdateEquipedMonster(false);
      return _sellManager->SetNowSellMark();
    case Mode::EQUIP:
      UpdateMonsterListCostCheck(limit_cost);
      return UpdateCurrentEquipedMonster();
    case Mode::EQUIP_PVP:
      UpdateMonsterListCostCheck(limit_cost);
      AddMark(&MonsterButton::SetAttribute);
      return UpdateCurrentEquipedPvpMonster(pvpEquipedVorns);
    case Mode::ARMAMENT_MERGE:
    case Mode::ADD_ABILITY:
      return MarkAbilityVorns();
  }
}

void MonsterManager::MarkFeeds() {
  if (IsChangeJewel || IsCustomSoul) {
    AvailableFilter([needsSoul = IsChangeJewel](const MonsterVorn& vorn) {
      return vorn.LimitBreakItem() == MonsterVorn::kJewel && (vorn.PSkill || !needsSoul);
    });
  } else if (IsLimitBreakMerge) {
    UpdateLimitBreakMergeFeedsMonster(_mergeManager->GetBaseMonsterVorn());
  } else {
    UpdateLimitBreakItemMonster();
  }
  UpdateEquipedMonster(false);
  _mergeManager->SetNowFeedMark(mode == Mode::MERGE_FEED_MULTI);
}

void MonsterManager::MarkAbilityVorns() {
  UpdateEquipedMonster(false);
  if (mode == Mode::ARMAMENT_MERGE) {
    UpdateAbilityUpMonster(mergeBaseArm);
    int no = 0;
    for (const int64_t id : SelectedVornList) SetSelectedMonsterMark(no++, id, true);
  }
  SetBaseMonster(SelectAbilityUid);
}

void MonsterManager::AvailableFilter(std::function<bool(const MonsterVorn&)> predicate) {
  AddMark([predicate](MonsterButton& cell) { cell.KeepOnlyIf(predicate(*cell.Vorn)); });
}

// Where party members cannot be picked, the pick is used up: so locked vorns cannot be either.
void MonsterManager::UpdateEquipedMonster(bool selectable) {
  AddMark([parties = PartyMembers(), selectable](MonsterButton& cell) {
    if (parties.Has(cell.Vorn->Id)) cell.SetEquip();
    cell.KeepOnlyIf(selectable || parties.CanSpare(*cell.Vorn));
  });
}

void MonsterManager::UpdateCurrentEquipedMonster() {
  const UserData& user = UserData::Instance();
  if (size_t(user.CurrentEquipVornSet) >= user.EquipVornSets.size()) return;
  for (const view::Vorn& vorn : user.EquipVornSets[size_t(user.CurrentEquipVornSet)]) {
    if (vorn) AddMark(vorn->Id, &MonsterButton::SetBusy);
  }
}

void MonsterManager::UpdateCurrentEquipedPvpMonster(const view::Vorns& vorns) {
  for (const view::Vorn& vorn : vorns) {
    if (vorn) AddMark(vorn->Id, &MonsterButton::SetBusyPVP);
  }
}

void MonsterManager::UpdateMonsterListCostCheck(int limit) {
  AddMark([limit](MonsterButton& cell) {
    if (cell.Vorn->Cost() > limit) cell.SetCostOver();
  });
}

void MonsterManager::UpdateLimitBreakAvailableMonster() {
  AddMark(&MonsterButton::SetLimitBreakAvailable);
}

void MonsterManager::UpdateLimitBreakItemMonster() { AddMark(&MonsterButton::SetLimitBreakItem); }

void MonsterManager::UpdateLimitBreakMergeFeedsMonster(view::Vorn base) {
  if (base) AddMark([base](MonsterButton& cell) { cell.SetLimitBreakFeeds(*base); });
}

void MonsterManager::UpdateAbilityUpMonster(std::shared_ptr<Armament> arm) {
  if (!arm || multiSelectNum != kVornsOfAbilityMerge) return;
  AddMark([arm](MonsterButton& cell) { cell.SetAbilityUpMark(*arm); });
}

void MonsterManager::SetSelectedMonsterMark(int no, int64_t uid, bool selectable) {
  AddMark(uid, [no, selectable](MonsterButton& cell) { cell.SetSelected(no, selectable); });
}

void MonsterManager::UnsetSelectedMonsterMark(int64_t uid) {
  AddMark(uid, &MonsterButton::UnsetSelected);
}

void MonsterManager::SetBaseMonster(int64_t uid) {
  AddMark(uid, [isMain = IsForArmament()](MonsterButton& cell) { cell.SetBaseMonster(isMain); });
}

void MonsterManager::SetSelectedMonster(int64_t id) { AddMark(id, &MonsterButton::SetDisable); }

void MonsterManager::UnsetSelectedMonster(int64_t id) { AddMark(id, &MonsterButton::SetEnable); }
